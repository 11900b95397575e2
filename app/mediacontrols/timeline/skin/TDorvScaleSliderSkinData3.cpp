/*
 * Fills the skin entry of the ruler. Surfaces that are stretched come from SkinPieces with a
 * centre beside them; cursors and markers are shapes of a fixed size, drawn by the lambdas below.
 * These get a rectangle in device pixels and the ratio, and scale the painter themselves. Each
 * cursor exists twice, with a stem and as a bare head.
 */
#include "app/mediacontrols/timeline/skin/TDorvScaleSliderSkinData3.h"

#include "app/mediacontrols/timeline/skin/SkinPieces.h"

namespace folioport::mediacontrols {

namespace {

// The head of a cursor: it points at the position.
constexpr int headWidth = 9, headHeight = 11;

// Leaves the painter moved and scaled, so whatever counts in device pixels has to be drawn before
// it.
void drawHead(QPainter& painter, const QRect& rect, qreal ratio, const QColor& color) {
    painter.setPen(Qt::NoPen);
    painter.setBrush(color);
    painter.translate(rect.topLeft());
    painter.scale(ratio, ratio);
    painter.drawPolygon(QPolygonF({{0, 0}, {headWidth, 0}, {headWidth, 6}, {headWidth / 2.0, headHeight}, {0, 6}}));
}

}  // namespace

std::unique_ptr<controls::SkinEntry> TDorvScaleSliderSkinData3::make(const controls::SkinColors& colors,
                                                                     controls::SkinPicture& picture) {
    auto data = std::make_unique<TDorvScaleSliderSkinData3>();
    SkinPieces pieces(picture);
    data->SkinRect = pieces.area(colors.ground, colors.border, {0, 0, 0, 1});
    data->ClRect = {1, 1, SkinPieces::cell - 2, SkinPieces::cell - 2};

    // A tint under the labels, with a strip of the full colour below them.
    auto area = [&](const QColor& color) {
        QColor tint = color;
        // SkinPieces::area replaces the line colour in the middle instead of blending over it, so
        // this tint stays see-through and the strip keeps the full colour.
        tint.setAlphaF(0.12F);
        return pieces.area(tint, color, {0, 0, 0, 3});
    };
    data->SelectAreaRect = area(colors.accent);
    data->BigSelectAreaRect = area(DorvUTILS::ColorChannelsCombine(colors.ground, colors.accent));
    data->CriticalSelectAreaRect = area(colors.error);
    // The centre is 11 units high and ends at row 11 of 16. The 4 units below it hold the strip of
    // 3 and one row of tint, so the strip isn't stretched.
    data->ClSARect = data->ClBSRect = data->ClCSRect = {1, 1, SkinPieces::cell - 2, SkinPieces::cell - 5};
    data->CriticalLabelRect = picture.add(
        {2, SkinPieces::cell},
        [color = colors.error](QPainter& painter, const QRect& rect, qreal) { painter.fillRect(rect, color); });

    // The stem leads to the line across the container.
    auto cursor = [&](const QColor& color) {
        return picture.add({headWidth, 20}, [=](QPainter& painter, const QRect& rect, qreal ratio) {
            // Whole division makes 9 / 2 a 4: the stem starts at pixel 4 of 9 at ratio 1, and at
            // pixel 8 of 18 at ratio 2.
            const int left = static_cast<int>(headWidth / 2 * ratio + 0.5);
            painter.fillRect(rect.x() + left, rect.y(), controls::DevicePixels::wholePixels(1, ratio), rect.height(),
                             color);
            drawHead(painter, rect, ratio, color);
        });
    };
    auto smallCursor = [&](const QColor& color) {
        return picture.add({headWidth, headHeight}, [=](QPainter& painter, const QRect& rect, qreal ratio) {
            drawHead(painter, rect, ratio, color);
        });
    };
    data->CursorRect = cursor(colors.accent);
    data->SmallCursorRect = smallCursor(colors.accent);
    data->MoveCursorRect = cursor(colors.error);
    data->SmallMoveCursorRect = smallCursor(colors.error);
    // 11 / 2 is 5, the middle row of the head when counted from 0.
    data->YForSmallCursor = data->YForMoveCursor = headHeight / 2;

    auto marker = [&](const QColor& color) {
        return picture.add({headWidth, 8}, [=](QPainter& painter, const QRect& rect, qreal ratio) {
            painter.setPen(Qt::NoPen);
            painter.setBrush(color);
            painter.translate(rect.topLeft());
            painter.scale(ratio, ratio);
            // The tip ends at 7 of the 8 units, so at ratio 1 the last row stays clear.
            painter.drawPolygon(QPolygonF({{0, 0}, {headWidth, 0}, {headWidth / 2.0, 7}}));
        });
    };
    data->MarkerRect = marker(colors.quietText);
    data->ActivedMarkerRect = marker(colors.accent);
    data->FixedMarkerRect = marker(colors.text);
    data->YForMarker = 4;

    data->TickColor = DorvUTILS::ColorChannelsCombine(colors.border, colors.quietText);
    data->TextColor = colors.quietText;
    data->DisabledTextColor = colors.disabledText;
    return data;
}

}  // namespace folioport::mediacontrols
