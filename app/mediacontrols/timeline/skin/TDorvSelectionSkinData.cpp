/*
 * Fills the skin entry of a selection with three rounded surfaces and the colours that go with
 * them. One mix of selection and accent serves as edge, as fade colour and as a part of the active
 * fill.
 */
#include "app/mediacontrols/timeline/skin/TDorvSelectionSkinData.h"

#include "app/mediacontrols/timeline/skin/SkinPieces.h"

namespace folioport::mediacontrols {

std::unique_ptr<controls::SkinEntry> TDorvSelectionSkinData::make(const controls::SkinColors& colors,
                                                                  controls::SkinPicture& picture) {
    auto data = std::make_unique<TDorvSelectionSkinData>();
    SkinPieces pieces(picture);
    const QColor strong = DorvUTILS::ColorChannelsCombine(colors.selection, colors.accent);
    constexpr int corner = 3;
    data->SkinRect = pieces.surface(corner, colors.selection, strong);
    data->ActivedRect =
        pieces.surface(corner, DorvUTILS::ColorChannelsCombine(colors.selection, strong), colors.accent, 2);
    data->DisabledRect = pieces.surface(corner, colors.buttonFace, colors.border);
    // With a corner of 3 this is 8 by 8 units from (4, 4). The 4 units around it hold the rounding
    // and also the active edge of 2, so neither is stretched.
    data->ClRect = {corner + 1, corner + 1, SkinPieces::cell - 2 * corner - 2, SkinPieces::cell - 2 * corner - 2};
    data->FadeColor = strong;
    data->SelectFadeColor = colors.accent;
    data->DisabledFadeColor = colors.border;
    data->TextColor = colors.text;
    data->DisabledTextColor = colors.disabledText;
    return data;
}

}  // namespace folioport::mediacontrols
