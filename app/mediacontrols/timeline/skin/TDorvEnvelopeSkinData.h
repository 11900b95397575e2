#pragma once

#include <QColor>
#include <memory>

#include "app/controls/Skin.h"

namespace folioport::mediacontrols {

/// The colours of an envelope over its selection.
struct TDorvEnvelopeSkinData : controls::SkinEntry {
    static std::unique_ptr<SkinEntry> make(const controls::SkinColors& colors, controls::SkinPicture& picture);

    QColor LineColor, DisabledLineColor, SelectedLineColor;
    QColor PointColor, DisabledPointColor, SelectedPointColor;
};

}  // namespace folioport::mediacontrols
