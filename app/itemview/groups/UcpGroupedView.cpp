/*
 * Adds groups to a view: items are addressed by their position in a group, and an optional header
 * view takes part in the input. The Dispatch methods offer mouse input to the header view first
 * and go on to the base class unless the headers hold the mouse. Presses and clicks on items end
 * in AfterMouseDown and MouseClick, which share the pressed point and the PressHandled mark. Hit
 * tests, hover and item states all go through hitItemAt. Since handlers may delete the view, many
 * steps check a QPointer to it before they go on.
 */
#include "app/itemview/groups/UcpGroupedView.h"

#include "app/itemview/container/UcpContainer.h"
#include "app/itemview/container/UcpItemView.h"
#include "app/itemview/container/raiseEvent.h"
#include "app/itemview/container/rectangles.h"
#include "app/itemview/groups/UcpGroup.h"
#include "app/itemview/groups/UcpGroupHeaderView.h"
#include "app/itemview/groups/UcpGroupedCollection.h"
#include "app/itemview/groups/UcpGroups.h"
#include "app/itemview/groups/UcpSelectedItemsGrouped.h"
#include "app/itemview/model/UcpItem.h"

namespace folioport::itemview {

UcpGroupedView::UcpGroupedView(QObject* parent) : UcpView(parent) {}

UcpGroupedView::~UcpGroupedView() {
    // The header view calls back with SetGroupHeaderView(nullptr), which ends at its first line
    // because the pointer is null already.
    if (UcpGroupHeaderView* headerView = std::exchange(groupHeaderView_, nullptr)) headerView->SetView(nullptr);
}

UcpGroupHeaderView* UcpGroupedView::GroupHeaderView() const { return groupHeaderView_; }

void UcpGroupedView::SetGroupHeaderView(UcpGroupHeaderView* headerView) {
    if (headerView == groupHeaderView_) return;
    if (UcpGroupHeaderView* old = std::exchange(groupHeaderView_, nullptr)) {
        // The old header view may still hold this view's mouse press or focus; both must end
        // before the link is cut.
        if (CaptureOwner() == old) CancelPress();
        if (FocusedPart() == old) UcpView::DispatchKillFocus();
        old->SetView(nullptr);
    }
    groupHeaderView_ = headerView;
    if (headerView) {
        // This calls SetGroupHeaderView again with the same pointer. It is stored already, so the
        // inner call returns at once.
        headerView->SetView(this);
        headerView->SetSkinData(SkinData());
    }
    Invalidate();
}

UcpGroupedCollection* UcpGroupedView::groupedCollection() const {
    // Null without a collection, or with one that has no groups; callers have to check.
    return dynamic_cast<UcpGroupedCollection*>(collection());
}

UcpSelectedItemsGrouped* UcpGroupedView::groupedSelection() {
    return dynamic_cast<UcpSelectedItemsGrouped*>(GetSelectedItems());
}

std::unique_ptr<UcpSelectedItems> UcpGroupedView::CreateSelectedItems() {
    return std::make_unique<UcpSelectedItemsGrouped>(this);
}

UcpGroupedItemInfo UcpGroupedView::GroupedSelectionAnchor() {
    // Without a grouped selection the anchor reads as (-1, -1), and setting it does nothing.
    const auto* selection = groupedSelection();
    return selection ? selection->GroupedSelectionAnchor() : UcpGroupedItemInfo();
}

void UcpGroupedView::SetGroupedSelectionAnchor(UcpGroupedItemInfo position) {
    if (auto* selection = groupedSelection()) selection->SetGroupedSelectionAnchor(position);
}

int UcpGroupedView::FindPrevGroupIndex(int group) {
    UcpGroupedCollection* items = groupedCollection();
    // The index is lowered before the test, so the given group is never its own result: from 3 the
    // search looks at 2, 1 and 0. Groups that are hidden, collapsed or empty are passed over.
    while (items && --group >= 0) {
        const UcpGroup* found = items->GetGroups()->GetItem(group);
        if (found && found->Visible() && found->Expanded() && found->GetItemsCount()) return group;
    }
    return -1;
}

int UcpGroupedView::FindNextGroupIndex(int group) {
    UcpGroupedCollection* items = groupedCollection();
    // Starts after the given group, so -1 finds the first group that shows items.
    while (items && ++group < items->GetGroups()->GetCount()) {
        const UcpGroup* found = items->GetGroups()->GetItem(group);
        if (found && found->Visible() && found->Expanded() && found->GetItemsCount()) return group;
    }
    return -1;
}

bool UcpGroupedView::GroupHitTest(int x, int y, UcpGroup* /*group*/, const QRect& rect) {
    // The whole rectangle of the header counts. The header view's own GroupHitTest asks here too.
    return UcpPointInRect(rect, {x, y});
}

// Looks of an item.

UcpItem* UcpGroupedView::hitItemAt(UcpGroupedItemInfo position, const QPoint& point, const QRect& rect) {
    UcpGroupedCollection* items = groupedCollection();
    UcpItem* item = items ? items->GetItem(items->TranslateIndexToGlobal(position)) : nullptr;
    // The position leads to the item by way of its index in the collection; the item view then
    // decides whether the point really hits it inside the rectangle.
    return item && itemView() && itemView()->ItemHitTest(point.x(), point.y(), rect, item) ? item : nullptr;
}

UcpGroupedItemInfo UcpGroupedView::hitPosition(const QPoint& point, QRect* rect) {
    if (point == nowhere) return {};
    QRect place;
    const UcpGroupedItemInfo position = GetItemAtGrouped(point.x(), point.y(), &place);
    // A point in an item's rectangle that the item view refuses gives (-1, -1), and the caller's
    // rectangle stays untouched.
    if (!hitItemAt(position, point, place)) return {};
    if (rect) *rect = place;
    return position;
}

UcpGroupedItemInfo UcpGroupedView::GetActiveItemIndexGrouped(QRect* rect) {
    // While a button is down no item counts as active here. IsItemActiveGrouped is less strict and
    // still accepts the item that was pressed.
    const bool isPressed = LeftPressPoint() != nowhere || RightPressPoint() != nowhere;
    return isPressed ? UcpGroupedItemInfo() : hitPosition(HoverPoint(), rect);
}

bool UcpGroupedView::IsItemActiveGrouped(UcpGroupedItemInfo position, const QRect& rect) {
    if (AreaSelecting() || HoverPoint() == nowhere || !UcpPointInRectStrict(rect, HoverPoint())) return false;
    // A pressed button must have gone down in this same rectangle; a press that began elsewhere
    // doesn't activate the items it is dragged over. Buttons that are up have the point nowhere
    // and are skipped.
    for (const QPoint& pressed : {LeftPressPoint(), RightPressPoint()})
        if (pressed != nowhere && !UcpPointInRect(rect, pressed)) return false;
    return hitItemAt(position, HoverPoint(), rect);
}

// Compares positions rather than items, so going from one place of an item to another place of the
// same item is a change.
bool UcpGroupedView::IsActiveItemChanged(int x, int y) { return hitPosition(HoverPoint()) != hitPosition({x, y}); }

UcpItemStateFlags UcpGroupedView::GetItemStateGrouped(UcpGroupedItemInfo position, const QRect& rect) {
    // In a disabled container this is the only flag, even for selected items.
    if (Container() && !Container()->isEnabled()) return isDisabled;
    const UcpSelectedItemsGrouped* selection = groupedSelection();
    if (!selection) return {};
    UcpItemStateFlags state;
    state.setFlag(isSelected, looksSelected(selection->IsSelected(position), rect));
    // Only one position has the focus, even when its item stands in several groups.
    state.setFlag(isFocused, position == selection->FocusedItemIndexGrouped());
    state.setFlag(isActivated, AllowActivatedItemState() && IsItemActiveGrouped(position, rect));
    return state;
}

void UcpGroupedView::MakeFocusedVisible(const UcpEventDescription* description) {
    const auto* change = dynamic_cast<const UcpSelectionChangeEventDescGrouped*>(description);
    // Only a move of the focus to a real item scrolls; other changes of the selection, and a focus
    // that goes away, leave the view where it is.
    if (change && change->Kind == UcpSelectionChangeKind::sckFocus && change->Info.ItemIndex >= 0)
        MakeVisibleGrouped(change->Info, true);
}

// Gestures.

void UcpGroupedView::AfterMouseDown(Qt::MouseButton button, Qt::KeyboardModifiers shift, int x, int y) {
    QRect headerRect;
    if (groupHeaderView_)
        if (UcpGroup* group = GetGroupAt(x, y, true, headerRect))
            SetPressHandled(groupHeaderView_->GroupHitTest(x, y, group, headerRect));

    UcpSelectedItemsGrouped* selection = groupedSelection();
    const UcpGroupedItemInfo position = hitPosition({x, y});
    if (!selection || position.ItemIndex < 0) return;
    const bool isMultiSelect = selection->GetMultiSelect(), isSelected = selection->IsSelected(position);
    // With Ctrl in a multiple selection, the other selected items stay. Ctrl on a selected item
    // takes it out, but in a single selection only if that may become empty.
    const bool isAdding = isMultiSelect && shift & Qt::ControlModifier;
    const bool isDeselected = isSelected && shift & Qt::ControlModifier && (AllowSelectionClear() || isMultiSelect);
    // Both counts are needed, since one item can stand at several positions.
    const bool isAlone = selection->GetCount() == 1 && selection->GetCountGrouped() == 1;
    // A handled press tells MouseClick to leave the selection alone. A left press without Ctrl on
    // one of several selected positions isn't marked, so the selection is narrowed to it only when
    // the button comes up.
    if (!isSelected || (!isDeselected && (isAlone || button == Qt::RightButton))) SetPressHandled(true);

    // The anchor stays with its item, whatever a handler does.
    const QPointer self(this);
    selection->SetGroupedSelectionAnchor(position);
    selection->SetFocusedItemIndexGrouped(position);
    if (self && !isSelected && !isAdding) selection->Clear();
    if (!self) return;
    // Handlers have run since the hit test and may have moved items, so the position is read back
    // from the anchor instead of the local variable.
    if (isDeselected)
        selection->Deselect(selection->GroupedSelectionAnchor());
    else if (!isSelected)
        selection->Select(selection->GroupedSelectionAnchor());
}

void UcpGroupedView::MouseClick(Qt::MouseButton button, Qt::KeyboardModifiers shift, int x, int y) {
    UcpSelectedItemsGrouped* selection = groupedSelection();
    if (!selection) return;
    const QPointer self(this);
    const QPoint& pressed = button == Qt::LeftButton ? LeftPressPoint() : RightPressPoint();
    const UcpGroupedItemInfo position = hitPosition(clickPoint(button, {x, y}));
    // An item click needs the press and the release at the same position. If they differ, only the
    // general OnClick follows.
    const bool isItemClick = position.ItemIndex >= 0 && position == hitPosition(clickPoint(button, pressed));
    // This is the part of the selection that AfterMouseDown left for the release.
    if (!PressHandled() && itemView() && (AllowSelectionClear() || selection->GetMultiSelect())) {
        selection->Clear();
        if (self) selection->Select(position);
    }
    if (self && isItemClick) DoItemMouseClick(button, shift, x, y);
    if (self) raiseEvent(OnClick, this, button, shift, x, y);
}

// Routing: the headers come first.

void UcpGroupedView::DispatchMouseDown(Qt::MouseButton button, Qt::KeyboardModifiers shift, int x, int y) {
    const QPointer self(this);
    if (groupHeaderView_) groupHeaderView_->DoMouseDown(button, shift, x, y);
    // If the header view took the mouse during the call above, the press is its own and the items
    // don't see it.
    if (self && !headerHasMouse()) UcpView::DispatchMouseDown(button, shift, x, y);
}

void UcpGroupedView::DispatchMouseMove(Qt::KeyboardModifiers shift, int x, int y) {
    const QPointer self(this);
    // While another part holds the mouse the headers get no moves, so a drag that began on an item
    // doesn't light them up.
    if (groupHeaderView_ && (!CaptureOwner() || headerHasMouse())) groupHeaderView_->DoMouseMove(shift, x, y);
    if (self && !headerHasMouse()) UcpView::DispatchMouseMove(shift, x, y);
}

void UcpGroupedView::DispatchMouseUp(Qt::MouseButton button, Qt::KeyboardModifiers shift, int x, int y) {
    const QPointer self(this);
    // Remembered before the call, which may release the mouse. Asked afterwards, the end of a
    // press on a header could pass for a release over the items.
    const bool isHeaders = headerHasMouse();
    if (groupHeaderView_ && (!CaptureOwner() || isHeaders)) groupHeaderView_->DoMouseUp(button, shift, x, y);
    if (!self) return;
    if (isHeaders)
        SubControlsSetCursor();
    else
        UcpView::DispatchMouseUp(button, shift, x, y);
}

void UcpGroupedView::DispatchMouseDblClick(Qt::MouseButton button, Qt::KeyboardModifiers shift, int x, int y) {
    const QPointer self(this);
    if (groupHeaderView_) groupHeaderView_->DoMouseDblClick(button, shift, x, y);
    if (self && !headerHasMouse()) UcpView::DispatchMouseDblClick(button, shift, x, y);
}

void UcpGroupedView::DispatchMouseEnter(int x, int y) {
    const QPointer self(this);
    if (groupHeaderView_) groupHeaderView_->MouseEnter(x, y);
    // Entering and leaving go to both sides, whoever holds the mouse.
    if (self) UcpView::DispatchMouseEnter(x, y);
}

void UcpGroupedView::DispatchMouseLeave() {
    const QPointer self(this);
    if (groupHeaderView_) groupHeaderView_->DoMouseLeave();
    if (self) UcpView::DispatchMouseLeave();
}

void UcpGroupedView::DispatchShowHint(int x, int y) {
    QRect rect;
    // The header view shows the hint only with a header under the point; elsewhere the hint is the
    // base class's matter.
    if (groupHeaderView_ && collection() && itemView() && GetGroupAt(x, y, true, rect))
        groupHeaderView_->DoShowHint(x, y);
    else
        UcpView::DispatchShowHint(x, y);
}

void UcpGroupedView::DispatchKeyDown(Qt::Key key, bool& handled) {
    // A focused header gets the key alone. Otherwise the view comes first, and the headers get
    // only what it leaves unhandled.
    if (headerHasFocus()) return groupHeaderView_->KeyDown(key, handled);
    const QPointer self(this);
    UcpView::DispatchKeyDown(key, handled);
    if (self && !handled && groupHeaderView_) groupHeaderView_->KeyDown(key, handled);
}

void UcpGroupedView::DispatchKeyUp(Qt::Key key, bool& handled) {
    // Unlike a key going down, this goes to one side only and isn't passed on when unhandled.
    headerHasFocus() ? groupHeaderView_->KeyUp(key, handled) : UcpView::DispatchKeyUp(key, handled);
}

void UcpGroupedView::DispatchKeyPress(Qt::Key key, bool& handled) {
    headerHasFocus() ? groupHeaderView_->KeyPress(key, handled) : UcpView::DispatchKeyPress(key, handled);
}

void UcpGroupedView::DispatchKillFocus() {
    // Asked before the base class ends the focus, as the answer may be lost afterwards. The
    // QPointer covers a header view that is deleted meanwhile.
    const QPointer headerView = headerHasFocus() ? groupHeaderView_ : nullptr;
    UcpView::DispatchKillFocus();
    if (headerView) headerView->OnKillFocus();
}

bool UcpGroupedView::headerHasMouse() const { return groupHeaderView_ && CaptureOwner() == groupHeaderView_; }

bool UcpGroupedView::headerHasFocus() const { return groupHeaderView_ && FocusedPart() == groupHeaderView_; }

// Looks of the headers.

void UcpGroupedView::SetSkinData(controls::Skin* skin) {
    if (groupHeaderView_) groupHeaderView_->SetSkinData(skin);
    UcpView::SetSkinData(skin);
}

void UcpGroupedView::ChangeSkinData() {
    UcpView::ChangeSkinData();
    if (groupHeaderView_) groupHeaderView_->ChangeSkinData();
}

Qt::CursorShape UcpGroupedView::GetCursorAt(int x, int y, bool& handled) {
    handled = false;
    if (!groupHeaderView_ || !itemView()) return Qt::ArrowCursor;
    const Qt::CursorShape cursor = groupHeaderView_->GetCursorAt(x, y, handled);
    // Away from headers and their controls, the base class chooses the cursor and sets handled
    // itself.
    return handled ? cursor : UcpView::GetCursorAt(x, y, handled);
}

}  // namespace folioport::itemview
