#pragma once

#include <QColor>
#include <memory>

#include "app/controls/Skin.h"

namespace folioport::mediacontrols {

/// The ruler: its ground, the capacity areas, thumb, playback cursor and markers.
struct TDorvScaleSliderSkinData3 : controls::SkinEntry {
    static std::unique_ptr<SkinEntry> make(const controls::SkinColors& colors, controls::SkinPicture& picture);

    // Each with its centre, which is stretched.
    QRect SelectAreaRect, ClSARect;
    QRect BigSelectAreaRect, ClBSRect;
    QRect CriticalSelectAreaRect, ClCSRect;
    QRect CriticalLabelRect;
    QRect CursorRect, SmallCursorRect;
    int YForSmallCursor = 0;
    QRect MoveCursorRect, SmallMoveCursorRect;
    int YForMoveCursor = 0;
    QRect MarkerRect, ActivedMarkerRect, FixedMarkerRect;
    int YForMarker = 0;
    QColor TickColor, TextColor, DisabledTextColor;
};

}  // namespace folioport::mediacontrols
