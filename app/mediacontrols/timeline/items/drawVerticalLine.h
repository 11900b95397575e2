#pragma once

#include <QColor>
#include <QPainter>

namespace folioport::mediacontrols {

/// A line one pixel wide, sharp at every ratio, in dashes as long as the gaps between them; without gaps for a length
/// of 0.
void drawVerticalLine(QPainter& painter, int x, int top, int bottom, int dash, const QColor& color);

}  // namespace folioport::mediacontrols
