#include "app/mediacontrols/timeline/items/TDorvBaseLine3.h"

namespace folioport::mediacontrols {

int TDorvBaseLine3::GetHeight() const { return Visible() && !isUpdating_ ? ViewRect().height() : Height(); }

QRect TDorvBaseLine3::GetItemRect() const {
    return drawRect_.translated(XOffset, Param && Param->Owner ? Param->Owner->y() : 0);
}

void TDorvBaseLine3::MakeVisible() {
    if (Param && Param->OnMakeVisible) Param->OnMakeVisible(this);
}

int TDorvBaseLine3::MouseDown(Qt::MouseButton button, Qt::KeyboardModifiers, int, int) {
    MouseState = button == Qt::RightButton ? 2 : 7;
    return -1;
}

int TDorvBaseLine3::MouseUp(Qt::MouseButton, Qt::KeyboardModifiers, int, int) {
    MouseState = 0;
    return -1;
}

}  // namespace folioport::mediacontrols
