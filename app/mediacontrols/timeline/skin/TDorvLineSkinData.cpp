/*
 * Fills the skin entry of a line from two kinds of piece: tracks with a line below, and heads with
 * a line below and at the right, towards the track. The states differ only in their fill, so one
 * centre serves for stretching them all.
 */
#include "app/mediacontrols/timeline/skin/TDorvLineSkinData.h"

#include "app/mediacontrols/timeline/skin/SkinPieces.h"

namespace folioport::mediacontrols {

std::unique_ptr<controls::SkinEntry> TDorvLineSkinData::make(const controls::SkinColors& colors,
                                                             controls::SkinPicture& picture) {
    auto data = std::make_unique<TDorvLineSkinData>();
    SkinPieces pieces(picture);
    auto track = [&](const QColor& fill) { return pieces.area(fill, colors.border, {0, 0, 0, 1}); };
    data->SkinRect = track(colors.surface);
    data->ActivedRect = track(colors.hover);
    data->DisabledRect = track(colors.ground);
    data->ClRect = {1, 1, SkinPieces::cell - 2, SkinPieces::cell - 2};

    // Where the cursor can't go.
    data->LeftLineRect = data->RightLineRect = track(colors.ground);
    // A disabled track has the ground colour itself, so its zones need another fill to be seen.
    // Left and right share the piece of a single call.
    data->SelLeftLineRect = data->SelRightLineRect = track(colors.buttonFace);
    data->DisLeftLineRect = data->DisRightLineRect = track(colors.buttonFace);

    auto head = [&](const QColor& fill) { return pieces.area(fill, colors.border, {0, 0, 1, 1}); };
    data->HeaderRect = head(colors.ground);
    data->HeaderSelectedRect = head(colors.selection);
    data->HeaderDisabledRect = head(colors.ground);
    data->HeaderClientRect = data->ClRect;

    data->TopSelectionOffset = 3;
    data->BottomSelectionOffset = 4;
    data->TextColor = colors.quietText;
    data->DisabledTextColor = colors.disabledText;
    return data;
}

}  // namespace folioport::mediacontrols
