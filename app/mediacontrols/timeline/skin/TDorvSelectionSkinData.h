#pragma once

#include <QColor>
#include <memory>

#include "app/controls/Skin.h"

namespace folioport::mediacontrols {

/// The surface of a selection: SkinRect, or these when they are not empty.
struct TDorvSelectionSkinData : controls::SkinEntry {
    static std::unique_ptr<SkinEntry> make(const controls::SkinColors& colors, controls::SkinPicture& picture);

    QRect ActivedRect, DisabledRect;
    QColor FadeColor, SelectFadeColor, DisabledFadeColor;
    QColor TextColor, DisabledTextColor;
};

}  // namespace folioport::mediacontrols
