/*
 * Paints a filled and outlined rectangle in device pixels; drawSurface converts a logical one
 * first and then uses the same path.
 */
#include "app/controls/drawSurface.h"

#include "app/controls/DevicePixels.h"

namespace folioport::controls {

void drawSurfaceInPixels(QPainter& painter, const QRect& rect, qreal ratio, qreal corner, const QColor& fill,
                         const QColor& line) {
    if (rect.isEmpty()) return;
    const int width = line.isValid() ? DevicePixels::wholePixels(1, ratio) : 0;
    if (corner == 0) {
        if (fill.isValid()) painter.fillRect(rect, fill);
        // The outline is the rectangle less its inside, so the strips don't overlap and a
        // translucent line isn't darker at the corners. A width of 0 leaves nothing.
        for (const QRect& side : QRegion(rect) - rect.adjusted(width, width, -width, -width))
            painter.fillRect(side, line);
        return;
    }
    painter.save();
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(width ? QPen(line, width) : QPen(Qt::NoPen));
    painter.setBrush(fill.isValid() ? QBrush(fill) : QBrush(Qt::NoBrush));
    // A pen is centred on its path; moving that in by half, 0.5 for a width of 1, keeps the line
    // inside.
    const qreal half = width / 2.0;
    painter.drawRoundedRect(QRectF(rect).adjusted(half, half, -half, -half), corner * ratio, corner * ratio);
    painter.restore();
}

void drawSurface(QPainter& painter, const QRect& rect, qreal corner, const QColor& fill, const QColor& line) {
    DevicePixels device(painter);
    drawSurfaceInPixels(painter, device.map(rect), device.ratio(), corner, fill, line);
}

}  // namespace folioport::controls
