/*
 * Keeps a part's skin and cursor settings, hands skin changes on to its layouts, and passes focus,
 * repaint and hint requests to the view it belongs to. Without a view, focus and hint requests do
 * nothing and Invalidate returns false. The layouts get a new skin before ChangeSkinData runs, so
 * an override already works with the new values.
 */
#include "app/itemview/container/UcpViewPart.h"

#include "app/itemview/container/UcpView.h"

namespace folioport::itemview {

void UcpViewPart::SetSkinData(controls::Skin* skin) {
    skinData_ = skin;
    Layouts().SetSkinData(skin);
    ChangeSkinData();
}

void UcpViewPart::SetSkinDataName(const QString& name) {
    skinDataName_ = name;
    Layouts().SetSkinDataName(name);
    ChangeSkinData();
}

void UcpViewPart::ChangeSkinData() { Layouts().ChangeSkinData(); }

void UcpViewPart::SetSkinPrefix(const QString& prefix) {
    if (prefix.trimmed().isEmpty() || prefix == skinPrefix_) return;
    skinPrefix_ = prefix;
    Invalidate();
}

void UcpViewPart::SetCursor(Qt::CursorShape cursor) {
    if (cursor == cursor_) return;
    cursor_ = cursor;
    SubControlsSetCursor();
}

void UcpViewPart::SetFocused() {
    if (UcpView* view = viewOfSubControls()) view->SetFocused(this);
}

void UcpViewPart::RestoreFocus() {
    if (UcpView* view = viewOfSubControls()) view->SetFocused(view);
}

bool UcpViewPart::SetCapture() { return SubControlsSetCapture(); }

void UcpViewPart::ReleaseCapture() { SubControlsReleaseCapture(); }

bool UcpViewPart::Invalidate(const UcpInvalidateInfo* info) {
    UcpView* view = viewOfSubControls();
    return view && view->PartialInvalidate(info);
}

void UcpViewPart::DoShowHint(int x, int y) {
    UcpView* view = viewOfSubControls();
    const QString text = GetHintText(x, y).trimmed();
    // The tip goes 20 pixels below the point it describes.
    if (view && !text.isEmpty()) view->ShowHint(x, y + 20, text);
}

}  // namespace folioport::itemview
