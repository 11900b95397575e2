/*
 * Picks the colours for what is drawn across the lines of a timeline, without adding to the
 * picture.
 */
#include "app/mediacontrols/timeline/skin/TDorvTimelineSkinData.h"

namespace folioport::mediacontrols {

std::unique_ptr<controls::SkinEntry> TDorvTimelineSkinData::make(const controls::SkinColors& colors,
                                                                 controls::SkinPicture&) {
    auto data = std::make_unique<TDorvTimelineSkinData>();
    // The cursors and markers repeat the colours of their pieces in TDorvScaleSliderSkinData3;
    // change both, or a line no longer matches its head.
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
