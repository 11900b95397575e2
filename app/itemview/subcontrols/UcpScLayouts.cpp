/*
 * Routes the owner's mouse events to sub-controls. Each event looks up the layout and area at a
 * point through the owner, then the control inside; during a capture the point where it began
 * replaces the current one, so the same place keeps receiving events. The remembered points also
 * answer IsActive and IsDown, which controls use for drawing. Handlers may remove controls, so
 * state is updated before they are called and ownership is checked again between two calls.
 */
#include "app/itemview/subcontrols/UcpScLayouts.h"

#include <utility>

#include "app/itemview/container/rectangles.h"
#include "app/itemview/subcontrols/UcpSubControlsOwner.h"

namespace folioport::itemview {

void UcpScLayouts::MouseDown(Qt::MouseButton button, Qt::KeyboardModifiers modifiers, int x, int y) {
    lastMousePoint_ = {x, y};
    const auto control = placeAt(Captured() ? capturePoint_ : lastMousePoint_).control;
    const bool wantsCapture = control && ((button == Qt::LeftButton && control->CaptureLeftButton()) ||
                                          (button == Qt::RightButton && control->CaptureRightButton()));
    // The owner is asked last, and only for a control that wants this button while nobody has the
    // mouse. A second button pressed during a capture doesn't take it over.
    if (!Captured() && wantsCapture && owner_->SubControlsSetCapture()) {
        capturingButton_ = button;
        capturePoint_ = lastMousePoint_;
    }
    // Without a capture the release might never arrive, so the press isn't remembered. It is
    // stored before the control hears of it, so that IsDown is already true in the handler.
    if (Captured()) setPressPoint(button, lastMousePoint_);
    if (control) control->MouseDown(button, modifiers, x, y);
}

void UcpScLayouts::MouseMove(Qt::KeyboardModifiers modifiers, int x, int y) {
    // Must be looked up before the last point is overwritten.
    const Place old = placeAt(lastMousePoint_);
    lastMousePoint_ = {x, y};
    const Place now = placeAt(lastMousePoint_);
    const auto target = Captured() ? placeAt(capturePoint_).control : now.control;
    // The area is compared too, because one layout can serve several areas: moving between two of
    // them may meet the same control in another place.
    if (old.control != now.control || old.area != now.area) {
        // During a capture only the control that has the mouse is told of leaving and entering.
        if (old.control && (!Captured() || old.control == target)) old.control->MouseLeave();
        // The handler of MouseLeave may have taken this control out of its layout. The shared
        // pointer keeps it alive, and the missing owner shows that it should hear nothing more.
        if (now.control && now.control == target && now.control->Owner()) now.control->MouseEnter(x, y);
    }
    if (target && target->Owner()) target->MouseMove(modifiers, x, y);
}

void UcpScLayouts::MouseUp(Qt::MouseButton button, Qt::KeyboardModifiers modifiers, int x, int y) {
    lastMousePoint_ = {x, y};
    const Place place = placeAt(Captured() ? capturePoint_ : lastMousePoint_);
    const QRect rect = place.control ? place.control->GetControlRect(place.area) : QRect();
    // Decided before press and capture are cleared below, since both tests read them. Pressing
    // inside, dragging out and releasing there gives a MouseUp but no click.
    const bool isClick = place.control && IsActive(rect) && IsDown(button, rect);
    setPressPoint(button, nowhere);
    // Releasing another button leaves the capture in place.
    if (capturingButton_ == button) {
        capturingButton_ = Qt::NoButton;
        owner_->SubControlsReleaseCapture();
    }
    if (place.control) place.control->MouseUp(button, modifiers, x, y);
    // MouseUp may have removed the control, which then gets no click.
    if (isClick && place.control->Owner()) place.control->MouseClick(button, modifiers, x, y);
}

void UcpScLayouts::MouseDblClick(Qt::MouseButton button, Qt::KeyboardModifiers modifiers, int x, int y) {
    const auto control = placeAt({x, y}).control;
    if (control && control->HandleDblClick())
        control->MouseDblClick(button, modifiers, x, y);
    else
        MouseDown(button, modifiers, x, y);
}

void UcpScLayouts::MouseLeave() {
    leftPressPoint_ = rightPressPoint_ = nowhere;
    // The old point is still used to find the control, but is already forgotten when the control
    // hears of it, so a repaint no longer shows it as active. A capture stays, though with the
    // press points gone its release makes no click.
    const auto control = placeAt(std::exchange(lastMousePoint_, nowhere)).control;
    if (control) control->MouseLeave();
}

void UcpScLayouts::CancelPress() {
    leftPressPoint_ = rightPressPoint_ = nowhere;
    // The button is cleared before the owner is called, so a call that leads back here returns at
    // once.
    if (std::exchange(capturingButton_, Qt::NoButton) == Qt::NoButton) return;
    owner_->SubControlsReleaseCapture();
    owner_->SubControlsInvalidate();
}

UcpSubControl* UcpScLayouts::GetSubControlAt(int x, int y, const QRect& area, int layout) const {
    // The plain pointer doesn't keep the control alive; its layout does.
    return has(layout) ? at(layout)->controlAt({x, y}, area).get() : nullptr;
}

Qt::CursorShape UcpScLayouts::GetCursorAt(int x, int y, bool& found) const {
    const auto control = placeAt({x, y}).control;
    found = control != nullptr;
    return found ? control->Cursor() : Qt::ArrowCursor;
}

void UcpScLayouts::SetSkinData(controls::Skin* skin) {
    // The exchange stores the new value and yields the old one, so controls are refreshed only on
    // a real change.
    if (std::exchange(skinData_, skin) != skin) ChangeSkinData();
}

void UcpScLayouts::SetSkinDataName(const QString& name) {
    if (std::exchange(skinDataName_, name) != name) ChangeSkinData();
}

void UcpScLayouts::ChangeSkinData() {
    for (const auto& layout : elements()) layout->UpdateSkinData();
}

bool UcpScLayouts::IsActive(const QRect& rect) const {
    // One control may be drawn in several areas. During a capture only the rectangle that contains
    // the capture point can be active.
    return UcpPointInRect(rect, lastMousePoint_) && (!Captured() || UcpPointInRect(rect, capturePoint_));
}

bool UcpScLayouts::IsDown(Qt::MouseButton button, const QRect& rect) const {
    const QPoint press = button == Qt::LeftButton    ? leftPressPoint_
                         : button == Qt::RightButton ? rightPressPoint_
                                                     : nowhere;
    // The test against nowhere is needed because a rectangle partly outside the view can contain
    // (-1, -1). Buttons other than left and right are never down.
    return press != nowhere && UcpPointInRect(rect, press) && (!Captured() || UcpPointInRect(rect, capturePoint_));
}

UcpScLayouts::Place UcpScLayouts::placeAt(const QPoint& point) const {
    if (!owner_ || GetCount() == 0 || point == nowhere) return {};
    Place place;
    // The owner fills in the area as well as returning the index. An index outside the list leaves
    // the control empty.
    const int layout = owner_->SubControlsGetActiveLayoutAt(point, place.area);
    if (has(layout)) place.control = at(layout)->controlAt(point, place.area);
    return place;
}

void UcpScLayouts::setPressPoint(Qt::MouseButton button, const QPoint& point) {
    if (button == Qt::LeftButton) leftPressPoint_ = point;
    if (button == Qt::RightButton) rightPressPoint_ = point;
}

}  // namespace folioport::itemview
