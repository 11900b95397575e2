#pragma once

#include "app/mediacontrols/timeline/skin/TDorvSelectionSkinData.h"

namespace folioport::mediacontrols {

/// The header of a group, and its button: closed and open.
struct TDorvGroupLineSkinData : TDorvSelectionSkinData {
    static std::unique_ptr<SkinEntry> make(const controls::SkinColors& colors, controls::SkinPicture& picture);

    QRect HeaderRect, HeaderSelectedRect, HeaderDisabledRect;
    QRect OpenHeaderRect, OpenHeaderSelectedRect, OpenHeaderDisabledRect;
    int DrawOffset = 0;
};

}  // namespace folioport::mediacontrols
