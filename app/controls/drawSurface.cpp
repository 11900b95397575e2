#include "app/controls/drawSurface.h"

#include "app/controls/DevicePixels.h"

namespace folioport::controls {

void drawSurfaceInPixels(QPainter& painter, const QRect& rect, qreal ratio, qreal corner, const QColor& fill,
                         const QColor& line) {
    if (rect.isEmpty()) return;
    QRectF shape = rect;
    painter.save();
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(Qt::NoPen);
    painter.setBrush(fill.isValid() ? QBrush(fill) : QBrush(Qt::NoBrush));
    if (line.isValid()) {
        const qreal width = DevicePixels::wholePixels(1, ratio);
        painter.setPen(QPen(line, width));
        shape.adjust(width / 2, width / 2, -width / 2, -width / 2);
    }
    painter.drawRoundedRect(shape, corner * ratio, corner * ratio);
    painter.restore();
}

void drawSurface(QPainter& painter, const QRect& rect, qreal corner, const QColor& fill, const QColor& line) {
    DevicePixels device(painter);
    drawSurfaceInPixels(painter, device.map(rect), device.ratio(), corner, fill, line);
}

}  // namespace folioport::controls
