#pragma once

#include <QColor>
#include <memory>

#include "app/controls/Skin.h"

namespace folioport::mediacontrols {

/// The ground of the lines, and the colours of what is drawn across them.
struct TDorvTimelineSkinData : controls::SkinEntry {
    static std::unique_ptr<SkinEntry> make(const controls::SkinColors& colors, controls::SkinPicture& picture);

    QColor CursorColor, MoveCursorColor, FullLineColor;
    QColor MarkerColor, ActivedMarkerColor, FixedMarkerColor;
    QColor MoveRectColor;
    QColor ShadeColor;
};

}  // namespace folioport::mediacontrols
