#pragma once

#include "app/mediacontrols/timeline/skin/TDorvSelectionSkinData.h"

namespace folioport::mediacontrols {

/// A line: its track, its head, and the zones outside the limits of the cursor.
struct TDorvLineSkinData : TDorvSelectionSkinData {
    static std::unique_ptr<SkinEntry> make(const controls::SkinColors& colors, controls::SkinPicture& picture);

    QRect HeaderRect, HeaderSelectedRect, HeaderDisabledRect;
    QRect HeaderClientRect;  // what is stretched of a head; of all else it is ClRect
    QRect LeftLineRect, SelLeftLineRect, DisLeftLineRect;
    QRect RightLineRect, SelRightLineRect, DisRightLineRect;
    int TopSelectionOffset = 0, BottomSelectionOffset = 0, DrawOffset = 0;
};

}  // namespace folioport::mediacontrols
