#pragma once

#include <QMargins>

#include "app/controls/DevicePixels.h"
#include "app/controls/SkinColors.h"
#include "app/controls/SkinPicture.h"
#include "app/controls/drawSurface.h"
#include "app/util/drawing.h"

namespace folioport::mediacontrols {

/// Puts the surfaces of a timeline into a skin's picture.
class SkinPieces {
public:
    /// The side of a piece that is stretched.
    static constexpr int cell = 16;

    explicit SkinPieces(controls::SkinPicture& picture) : picture_(picture) {}

    /// A rounded rectangle with a line at its edge.
    QRect surface(qreal corner, const QColor& fill, const QColor& line, int lineWidth = 1) {
        return picture_.add({cell, cell}, [=](QPainter& painter, const QRect& rect, qreal ratio) {
            controls::drawSurfaceInPixels(painter, rect, ratio, corner, lineWidth > 1 ? line : fill,
                                          lineWidth > 1 ? QColor() : line);
            if (lineWidth <= 1) return;
            const int width = controls::DevicePixels::wholePixels(lineWidth, ratio);
            controls::drawSurfaceInPixels(painter, rect.adjusted(width, width, -width, -width), ratio,
                                          corner - lineWidth, fill);
        });
    }

    /// An area with lines at some of its sides, as wide as the margins say.
    QRect area(const QColor& fill, const QColor& line, const QMargins& lines) {
        return picture_.add({cell, cell}, [=](QPainter& painter, const QRect& rect, qreal ratio) {
            auto pixels = [ratio](int length) {
                return length > 0 ? controls::DevicePixels::wholePixels(length, ratio) : 0;
            };
            painter.fillRect(rect, line);
            painter.setCompositionMode(QPainter::CompositionMode_Source);
            painter.fillRect(rect.adjusted(pixels(lines.left()), pixels(lines.top()), -pixels(lines.right()),
                                           -pixels(lines.bottom())),
                             fill);
        });
    }

private:
    controls::SkinPicture& picture_;
};

}  // namespace folioport::mediacontrols
