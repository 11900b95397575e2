/*
 * Picks the colours of an envelope from a skin's palette and adds nothing to the picture, which is
 * why that parameter has no name.
 */
#include "app/mediacontrols/timeline/skin/TDorvEnvelopeSkinData.h"

namespace folioport::mediacontrols {

std::unique_ptr<controls::SkinEntry> TDorvEnvelopeSkinData::make(const controls::SkinColors& colors,
                                                                 controls::SkinPicture&) {
    auto data = std::make_unique<TDorvEnvelopeSkinData>();
    // The caption under the line stays legible.
    data->LineColor = data->PointColor = data->SelectedLineColor = colors.accent;
    // Line and points share the accent, so only this colour sets a selected point apart.
    data->SelectedPointColor = colors.text;
    data->DisabledLineColor = data->DisabledPointColor = colors.disabledText;
    return data;
}

}  // namespace folioport::mediacontrols
