#include "app/mediacontrols/timeline/skin/TDorvEnvelopeSkinData.h"

namespace folioport::mediacontrols {

std::unique_ptr<controls::SkinEntry> TDorvEnvelopeSkinData::make(const controls::SkinColors& colors,
                                                                 controls::SkinPicture&) {
    auto data = std::make_unique<TDorvEnvelopeSkinData>();
    data->LineColor = data->PointColor = colors.quietText;
    data->SelectedLineColor = data->SelectedPointColor = colors.text;
    data->DisabledLineColor = data->DisabledPointColor = colors.disabledText;
    return data;
}

}  // namespace folioport::mediacontrols
