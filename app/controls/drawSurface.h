#pragma once

#include <QColor>
#include <QPainter>
#include <QRect>

namespace folioport::controls {

/// The shape that most controls have: a rounded rectangle with a thin line at its edge. Rectangle, painter and result
/// are in device pixels, the corner is in logical ones. A colour may be invalid; then that part isn't drawn.
void drawSurface(QPainter& painter, const QRect& rect, qreal ratio, qreal corner, const QColor& fill,
                 const QColor& line = {});
/// The same for a rectangle in logical pixels.
void drawSurface(QPainter& painter, const QRect& rect, qreal corner, const QColor& fill, const QColor& line = {});

}  // namespace folioport::controls
