/*
 * Draws the line in device pixels, as one-pixel columns side by side, so that it stays sharp at
 * fractional ratios.
 */
#include "app/mediacontrols/timeline/items/drawVerticalLine.h"

#include "app/controls/DevicePixels.h"
#include "app/util/drawing.h"

namespace folioport::mediacontrols {

void drawVerticalLine(QPainter& painter, int x, int top, int bottom, int dash, const QColor& color) {
    const QBrush background = painter.background();
    // The dash helper is given no colour; it goes in as the painter's background, which is
    // restored at the end.
    painter.setBackground(color);
    {
        controls::DevicePixels device(painter);
        const QRect line = device.map(QRectF(x, top, 1, bottom - top));
        for (int column = 0; column < device.map(1.0); ++column)
            util::DrawDotVertLineRect(painter, line.x() + column, line.y(), dash > 0 ? device.map(qreal(dash)) : 0,
                                      line.y() + line.height());
    }
    painter.setBackground(background);
}

}  // namespace folioport::mediacontrols
