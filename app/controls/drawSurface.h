#pragma once

#include <QColor>
#include <QPainter>
#include <QRect>

namespace folioport::controls {

/// The shape that most controls have: a rounded rectangle with a thin line at its edge. A colour may be invalid; then
/// that part isn't drawn.
void drawSurface(QPainter& painter, const QRect& rect, qreal corner, const QColor& fill, const QColor& line = {});
/// The same for a painter and a rectangle in device pixels. The corner is in logical ones.
void drawSurfaceInPixels(QPainter& painter, const QRect& rect, qreal ratio, qreal corner, const QColor& fill,
                         const QColor& line = {});

}  // namespace folioport::controls
