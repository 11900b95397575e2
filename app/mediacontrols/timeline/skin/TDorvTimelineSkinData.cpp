#include "app/mediacontrols/timeline/skin/TDorvTimelineSkinData.h"

#include "app/mediacontrols/timeline/skin/SkinPieces.h"

namespace folioport::mediacontrols {

std::unique_ptr<controls::SkinEntry> TDorvTimelineSkinData::make(const controls::SkinColors& colors,
                                                                 controls::SkinPicture& picture) {
    auto data = std::make_unique<TDorvTimelineSkinData>();
    data->SkinRect = SkinPieces(picture).area(colors.ground, {}, {});
    data->ClRect = {1, 1, SkinPieces::cell - 2, SkinPieces::cell - 2};
    data->CursorColor = colors.accent;
    data->MoveCursorColor = colors.error;
    data->FullLineColor = colors.quietText;
    data->MarkerColor = colors.quietText;
    data->ActivedMarkerColor = colors.accent;
    data->FixedMarkerColor = colors.text;
    data->MoveRectColor = colors.accent;
    data->ShadeColor = colors.ground;
    return data;
}

}  // namespace folioport::mediacontrols
