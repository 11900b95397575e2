#pragma once

#include <QPainter>

namespace folioport::controls {

/// A small open arrow, 7 units wide.
void drawChevron(QPainter& painter, const QPointF& centre, Qt::ArrowType direction, const QColor& color);

}  // namespace folioport::controls
