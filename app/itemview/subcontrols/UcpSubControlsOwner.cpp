/*
 * Decides for each mouse event whether the sub-controls, the owner's own hooks or both get it, and
 * connects the sub-controls to the capture and cursor of the view. Press, move and double click go
 * to the layouts first and reach the hook only if no sub-control holds the mouse afterwards. A
 * handler may delete the owner, so a QPointer is asked before members are touched again.
 */
#include "app/itemview/subcontrols/UcpSubControlsOwner.h"

#include <QPointer>

#include "app/itemview/container/UcpContainer.h"
#include "app/itemview/container/UcpView.h"

namespace folioport::itemview {

void UcpSubControlsOwner::DoMouseDown(Qt::MouseButton button, Qt::KeyboardModifiers modifiers, int x, int y) {
    const QPointer self(this);
    layouts_.MouseDown(button, modifiers, x, y);
    if (self && !SubControlCaptured()) MouseDown(button, modifiers, x, y);
}

void UcpSubControlsOwner::DoMouseMove(Qt::KeyboardModifiers modifiers, int x, int y) {
    const QPointer self(this);
    layouts_.MouseMove(modifiers, x, y);
    if (self && !SubControlCaptured()) MouseMove(modifiers, x, y);
}

void UcpSubControlsOwner::DoMouseUp(Qt::MouseButton button, Qt::KeyboardModifiers modifiers, int x, int y) {
    // The capture is asked before the release is passed on, so that just one side gets it. Asked
    // afterwards, a release that ends a capture could reach the hook too.
    if (SubControlCaptured())
        layouts_.MouseUp(button, modifiers, x, y);
    else
        MouseUp(button, modifiers, x, y);
}

void UcpSubControlsOwner::DoMouseDblClick(Qt::MouseButton button, Qt::KeyboardModifiers modifiers, int x, int y) {
    const QPointer self(this);
    layouts_.MouseDblClick(button, modifiers, x, y);
    if (self && !SubControlCaptured()) MouseDblClick(button, modifiers, x, y);
}

void UcpSubControlsOwner::DoMouseLeave() {
    const QPointer self(this);
    layouts_.MouseLeave();
    if (self) MouseLeave();
}

int UcpSubControlsOwner::SubControlsGetActiveLayoutAt(const QPoint&, QRect& area) {
    area = {};
    return -1;
}

bool UcpSubControlsOwner::SubControlsSetCapture() {
    UcpView* view = viewOfSubControls();
    return view && view->SetCapture(this);
}

void UcpSubControlsOwner::SubControlsReleaseCapture() {
    UcpView* view = viewOfSubControls();
    if (view && view->CaptureOwner() == this) view->ReleaseCapture();
}

void UcpSubControlsOwner::SubControlsSetCursor() {
    UcpView* view = viewOfSubControls();
    // While somebody holds the mouse the cursor is left alone.
    if (!view || !view->Container() || view->CaptureOwner()) return;
    const QPoint pointer = view->Container()->pointer();
    view->CheckCursorPointer(pointer.x(), pointer.y());
}

}  // namespace folioport::itemview
