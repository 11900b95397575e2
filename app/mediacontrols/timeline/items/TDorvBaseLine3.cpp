/*
 * Keeps the place, height and header selection of lines and group headers. Asking for the number
 * or the rectangle first runs OnLayout, so that the container can bring both up to date, while
 * GetHeight reads the stored value directly. Drawing goes straight to the given painter, without a
 * picture of the item's own.
 */
#include "app/mediacontrols/timeline/items/TDorvBaseLine3.h"

namespace folioport::mediacontrols {

int TDorvBaseLine3::GlobalIndex() const {
    if (Param && Param->OnLayout) Param->OnLayout();
    return globalIndex_;
}

QRect TDorvBaseLine3::DrawRect() const {
    if (Param && Param->OnLayout) Param->OnLayout();
    return drawRect_;
}

QRect TDorvBaseLine3::GetItemRect() const {
    return DrawRect().translated(XOffset(), Param && Param->Owner ? Param->Owner->y() : 0);
}

void TDorvBaseLine3::SetHeight(int height) {
    if (height == GetHeight() || height < 0) return;
    if (Param && Param->OnChangeHeight) {
        // With a handler nothing is stored here: it still finds the old height in the item.
        Param->OnChangeHeight(this, height);
        return;
    }
    drawRect_.setHeight(height);
    RedrawMe();
}

void TDorvBaseLine3::SelectHeader(bool isSelected) {
    if (isSelected == isHeaderSelected_) return;
    isHeaderSelected_ = isSelected;
    if (Enabled()) RedrawMe();
}

void TDorvBaseLine3::Draw(QPainter& painter) {
    const QRect rect = GetRectForPaint();
    if (!IsVisible() || rect.isEmpty()) return;
    painter.save();
    // Clipping comes before the shift, because the rectangle is in the painter's unshifted
    // coordinates.
    painter.setClipRect(rect, Qt::IntersectClip);
    painter.translate(rect.topLeft());
    drawParts(painter, {{0, 0}, rect.size()});
    painter.restore();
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
