/*
 * Fills the skin entry of a group's header: three stretchable surfaces for its states, and six
 * small pieces for the button, a chevron to the right when closed and downwards when open. Each
 * piece is added to the skin's shared picture, and the entry keeps the rectangle it got there.
 */
#include "app/mediacontrols/timeline/skin/TDorvGroupLineSkinData.h"

#include "app/controls/drawChevron.h"
#include "app/mediacontrols/timeline/skin/SkinPieces.h"

namespace folioport::mediacontrols {

std::unique_ptr<controls::SkinEntry> TDorvGroupLineSkinData::make(const controls::SkinColors& colors,
                                                                  controls::SkinPicture& picture) {
    auto data = std::make_unique<TDorvGroupLineSkinData>();
    SkinPieces pieces(picture);
    const QMargins line(0, 0, 0, 1);
    data->SkinRect = pieces.area(colors.buttonFace, colors.border, line);
    data->ActivedRect = pieces.area(colors.selection, colors.border, line);
    data->DisabledRect = pieces.area(colors.ground, colors.border, line);
    // The stretched centre is 14 by 14 units from (1, 1), so the line at the bottom lies outside
    // it and keeps its width at every height.
    data->ClRect = {1, 1, SkinPieces::cell - 2, SkinPieces::cell - 2};

    auto button = [&](Qt::ArrowType direction, const QColor& color) {
        return picture.add({8, 8}, [=](QPainter& painter, const QRect& rect, qreal ratio) {
            // QRectF gives the true middle: for 8 pixels from 0 that is 4, where QRect::center()
            // would give 3.
            painter.translate(QRectF(rect).center());
            painter.scale(ratio, ratio);
            controls::drawChevron(painter, {}, direction, color);
        });
    };
    data->HeaderRect = button(Qt::RightArrow, colors.quietText);
    data->HeaderSelectedRect = button(Qt::RightArrow, colors.accent);
    data->HeaderDisabledRect = button(Qt::RightArrow, colors.disabledText);
    data->OpenHeaderRect = button(Qt::DownArrow, colors.quietText);
    data->OpenHeaderSelectedRect = button(Qt::DownArrow, colors.accent);
    data->OpenHeaderDisabledRect = button(Qt::DownArrow, colors.disabledText);
    data->TextColor = colors.text;
    data->DisabledTextColor = colors.disabledText;
    return data;
}

}  // namespace folioport::mediacontrols
