// The side of UcpView that turns mouse and keys into selection, hints and drags.

#include <QToolTip>
#include <algorithm>
#include <cmath>

#include "app/controls/SkinScrollBar.h"
#include "app/itemview/container/DragWindow.h"
#include "app/itemview/container/UcpContainer.h"
#include "app/itemview/container/UcpDragControlObject.h"
#include "app/itemview/container/UcpItemView.h"
#include "app/itemview/container/UcpView.h"
#include "app/itemview/container/raiseEvent.h"
#include "app/itemview/container/rectangles.h"
#include "app/itemview/model/UcpCollection.h"
#include "app/itemview/model/UcpItem.h"
#include "app/itemview/model/UcpSelectedItems.h"
#include "app/util/plainText.h"

namespace folioport::itemview {

// Capture and focus.

bool UcpView::SetCapture(UcpSubControlsOwner* owner) {
    // Captures are counted, so a press and the rubber band it starts can each hold one. Another
    // owner is refused while the first still holds it, and the count stays as it was.
    if (!container_ || (captureOwner_ && captureOwner_ != owner)) return false;
    if (!captureOwner_) captureCount_ = 0;  // the last owner may have died
    captureOwner_ = owner;
    ++captureCount_;
    return true;
}

void UcpView::ReleaseCapture() {
    if (captureCount_ > 0 && --captureCount_ == 0) captureOwner_ = nullptr;
}

// The owner is taken out before it is told, so a nested call finds nothing captured. A rubber band
// is dropped without EndAreaSelection, so it selects no items.
void UcpView::CancelPress() {
    const QPointer owner = std::exchange(captureOwner_, nullptr);
    captureCount_ = 0;
    leftPressPoint_ = rightPressPoint_ = nowhere;
    dragButton_ = Qt::NoButton;
    if (std::exchange(areaSelecting_, false)) Invalidate();
    StopAutoScroll();
    UcpSubControlsOwner::CancelPress();
    if (owner && owner != this) owner->CancelPress();
}

// The new part is recorded last, after the old one has lost the focus and the container has taken
// it. The focus change may run code that destroys the part, and the QPointer then records null.
void UcpView::SetFocused(UcpSubControlsOwner* part) {
    if (part == focusedPart_) return;
    const QPointer self(this);
    const QPointer newPart(part);
    DispatchKillFocus();
    if (self && container_ && !container_->hasFocus() && container_->focusPolicy() != Qt::NoFocus)
        container_->setFocus();
    if (self) focusedPart_ = newPart;
}

void UcpView::DispatchKillFocus() {
    // Cleared before OnKillFocus runs, so a handler finds no focused part. Only the item view is
    // told; another part just loses its keys.
    const QPointer part = std::exchange(focusedPart_, nullptr);
    if (part && part == itemView()) itemView()->OnKillFocus();
}

// Routing.

void UcpView::DispatchMouseDown(Qt::MouseButton button, Qt::KeyboardModifiers shift, int x, int y) {
    if (!hasItems()) return;
    const QPointer self(this);
    // The item view gets the press first. If it captures the mouse, the view gets no press and so
    // starts no selection or drag.
    itemView()->DoMouseDown(button, shift, x, y);
    if (self && (!captureOwner_ || captureOwner_ != itemView())) DoMouseDown(button, shift, x, y);
}

void UcpView::DispatchMouseMove(Qt::KeyboardModifiers shift, int x, int y) {
    if (!hasItems()) return;
    const QPointer self(this);
    if (!captureOwner_) CheckCursorPointer(x, y);
    if (!captureOwner_ || captureOwner_ == itemView()) itemView()->DoMouseMove(shift, x, y);
    if (!self || (captureOwner_ && captureOwner_ != this)) return;
    DoMouseMove(shift, x, y);
    // The hover point changes only after DoMouseMove, because MouseMove compares the item at the
    // old point with the one at the new. A repeated move to the same point doesn't start the wait
    // for a hint again.
    if (!self || SubControlCaptured() || hoverPoint_ == QPoint(x, y)) return;
    hoverPoint_ = {x, y};
    hideItemHint();
    if (self && !captureOwner_) hintStartAnimation_.Restart();
}

void UcpView::DispatchMouseUp(Qt::MouseButton button, Qt::KeyboardModifiers shift, int x, int y) {
    if (!hasItems()) return;
    const QPointer self(this);
    if (!captureOwner_ || captureOwner_ == itemView()) itemView()->DoMouseUp(button, shift, x, y);
    if (self && (!captureOwner_ || captureOwner_ == this)) DoMouseUp(button, shift, x, y);
    if (self && !captureOwner_) CheckCursorPointer(x, y);
}

void UcpView::DispatchMouseDblClick(Qt::MouseButton button, Qt::KeyboardModifiers shift, int x, int y) {
    const QPointer self(this);
    if (hitItem(x, y)) DoItemMouseDblClick(button, shift, x, y);
    if (self && (!captureOwner_ || captureOwner_ != itemView())) DoMouseDblClick(button, shift, x, y);
}

void UcpView::DispatchMouseEnter(int x, int y) {
    if (!hasItems()) return;
    const QPointer self(this);
    itemView()->MouseEnter(x, y);
    if (self) MouseEnter(x, y);
}

void UcpView::DispatchMouseLeave() {
    if (!hasItems()) return;
    const QPointer self(this);
    hideItemHint();
    if (self && itemView()) itemView()->DoMouseLeave();
    if (self) DoMouseLeave();
}

void UcpView::DispatchKeyDown(Qt::Key key, bool& handled) {
    const QPointer self(this);
    if (!focusedPart_) return;
    if (focusedPart_ == this) KeyDown(key, handled);
    // A key that the view leaves unhandled goes on to the item view, whichever part has the focus.
    // DispatchKeyUp and DispatchKeyPress ask only the focused one.
    if (self && !handled && itemView()) itemView()->KeyDown(key, handled);
}

void UcpView::DispatchKeyUp(Qt::Key key, bool& handled) {
    if (focusedPart_ == this)
        KeyUp(key, handled);
    else if (focusedPart_ && focusedPart_ == itemView())
        itemView()->KeyUp(key, handled);
}

void UcpView::DispatchKeyPress(Qt::Key key, bool& handled) {
    if (focusedPart_ == this)
        KeyPress(key, handled);
    else if (focusedPart_ && focusedPart_ == itemView())
        itemView()->KeyPress(key, handled);
}

// Gestures.

QPoint* UcpView::pressPoint(Qt::MouseButton button) {
    if (button == Qt::LeftButton) return &leftPressPoint_;
    return button == Qt::RightButton ? &rightPressPoint_ : nullptr;
}

UcpItem* UcpView::hitItem(int x, int y, QRect* rect) {
    QRect place;
    UcpItem* item = hasItems() ? GetItemAt(x, y, &place) : nullptr;
    if (!item || !itemView()->ItemHitTest(x, y, place, item)) return nullptr;
    if (rect) *rect = place;
    return item;
}

void UcpView::MouseDown(Qt::MouseButton button, Qt::KeyboardModifiers shift, int x, int y) {
    if (!SetCapture(this)) return;
    // With Shift or Ctrl the press counts as handled at once, so MouseClick won't clear the
    // selection when the button goes up.
    pressHandled_ = shift & (Qt::ShiftModifier | Qt::ControlModifier);
    pressShift_ = shift;
    if (QPoint* point = pressPoint(button)) *point = {x, y};
    // clickPoint needs this to find the pressed item again if the view scrolls before the release.
    scrollAtPress_ = {scrollOffsetX_, scrollOffsetY_};
    const QPointer self(this);
    if (areaSelecting_ && button != dragButton_) EndAreaSelection();
    if (self) AfterMouseDown(button, shift, x, y);
}

// With items 2, 3 and 4 selected, a plain left press on 3 leaves all three selected and
// pressHandled_ false, so that MouseClick can reduce the selection to 3. With only 3 selected, or
// with the right button, the press is handled and the click changes nothing.
void UcpView::AfterMouseDown(Qt::MouseButton button, Qt::KeyboardModifiers shift, int x, int y) {
    UcpItem* item = hitItem(x, y);
    if (!item) return;
    UcpSelectedItems* selection = GetSelectedItems();
    const int index = item->GetIndex();
    const bool isMultiSelect = selection->GetMultiSelect(), wasSelected = selection->IsSelected(index);
    const bool isAdding = isMultiSelect && shift & Qt::ControlModifier;
    // Ctrl on a selected item takes it out. In single selection this would leave nothing selected,
    // so it also needs allowSelectionClear_.
    const bool isDeselected = wasSelected && shift & Qt::ControlModifier && (allowSelectionClear_ || isMultiSelect);
    // One of several selected items may be about to be dragged with the others; only the click selects it alone.
    if (!wasSelected || (!isDeselected && (selection->GetCount() == 1 || button == Qt::RightButton)))
        pressHandled_ = true;
    selection->SetSelectionAnchor(index);

    // A handler may destroy the item or move it.
    const QPointer self(this);
    const auto guard = item->guard();
    selection->SetFocusedItemIndex(index);
    // A newly pressed item replaces the selection, unless Ctrl adds it in multiple selection. From
    // here on `index` may be out of date, so the item is asked again.
    if (self && !wasSelected && !isAdding) selection->Clear();
    if (!self || guard.expired()) return;
    if (isDeselected)
        selection->Deselect(item->GetIndex());
    else if (!wasSelected)
        selection->Select(item->GetIndex());
}

void UcpView::MouseMove(Qt::KeyboardModifiers shift, int x, int y) {
    const bool isPressed = leftPressPoint_ != nowhere || rightPressPoint_ != nowhere;
    if (allowActivatedItemState_ && !isPressed && IsActiveItemChanged(x, y)) Invalidate();
    if (areaSelecting_) return UpdateAreaSelection(x, y);
    if (!isPressed || !UcpPointInRect(VisibleArea(), {x, y})) return;
    for (const Qt::MouseButton button : {Qt::LeftButton, Qt::RightButton}) {
        const QPoint point = *pressPoint(button);
        // A drag needs more than 5 pixels on one axis. After a press at (100, 100), a move to
        // (105, 105) is still a click, while (106, 100) is a drag. The left button is tested
        // first.
        if (point == nowhere || (std::abs(x - point.x()) <= 5 && std::abs(y - point.y()) <= 5)) continue;
        dragButton_ = button;
        return MouseDrag(button, shift, x, y);
    }
}

// Works from the press point, because the mouse may already be over another item. Only a selected
// item can be dragged; otherwise multiple selection starts a rubber band and stretches it to the
// mouse at once.
void UcpView::MouseDrag(Qt::MouseButton button, Qt::KeyboardModifiers, int x, int y) {
    const QPoint point = *pressPoint(button);
    const UcpItem* item = GetItemAt(point.x(), point.y());
    if (button == Qt::LeftButton && allowDragDrop_ && item && GetSelectedItems()->IsSelected(item->GetIndex())) {
        pressHandled_ = true;
        dragPoint_ = point;
        container_->BeginDrag();
    } else if (GetSelectedItems()->GetMultiSelect()) {
        StartAreaSelection(point.x(), point.y());
        UpdateAreaSelection(x, y);
    }
}

void UcpView::MouseUp(Qt::MouseButton button, Qt::KeyboardModifiers shift, int x, int y) {
    const QPointer self(this);
    // The band gives back its own capture here, and the one of the press is released below. The
    // press point is cleared only after MouseClick, which reads it, and the context menu comes
    // last, when the click has updated the selection.
    if (areaSelecting_ && button == dragButton_) EndAreaSelection();
    if (!self) return;
    if (button == dragButton_) dragButton_ = Qt::NoButton;
    if (captureOwner_ == this) ReleaseCapture();
    Invalidate();
    QPoint* point = pressPoint(button);
    if (!point || *point == nowhere) return;
    MouseClick(button, shift, x, y);
    if (!self) return;
    *point = nowhere;
    if (button == Qt::RightButton && container_) container_->ShowContextMenu({x, y});
}

QPoint UcpView::clickPoint(Qt::MouseButton button, const QPoint& point) {
    const QPoint* pressed = pressPoint(button);
    // Only the press point itself is shifted, to where the pressed content stands now. A press at
    // (50, 80) with the vertical offset at 0 becomes (50, 50) once the offset is 30. So an unmoved
    // click still finds its item after a scroll.
    return pressed && point == *pressed ? point + scrollAtPress_ - QPoint(scrollOffsetX_, scrollOffsetY_) : point;
}

void UcpView::MouseClick(Qt::MouseButton button, Qt::KeyboardModifiers shift, int x, int y) {
    const QPointer self(this);
    UcpSelectedItems* selection = GetSelectedItems();
    const auto clickedItem = [&](const QPoint& point) {
        const QPoint place = clickPoint(button, point);
        return hitItem(place.x(), place.y());
    };
    const UcpItem* item = clickedItem({x, y});
    // Worked out before the selection changes, because handlers may then destroy or move the
    // items. A release over another item is no item click but still raises OnClick.
    const bool isItemClick = item && item == clickedItem(*pressPoint(button));
    // An unhandled press was on empty space or on one of several selected items. All are
    // deselected, then the item under the mouse is selected if it survived the handlers.
    if (!pressHandled_ && itemView() && (allowSelectionClear_ || selection->GetMultiSelect())) {
        const auto guard = item ? item->guard() : std::weak_ptr<void>();
        selection->Clear();
        if (self && item && !guard.expired()) selection->Select(item->GetIndex());
    }
    if (self && isItemClick) DoItemMouseClick(button, shift, x, y);
    if (self) raiseEvent(OnClick, this, button, shift, x, y);
}

void UcpView::DoItemMouseClick(Qt::MouseButton button, Qt::KeyboardModifiers shift, int x, int y) {
    if (itemView()) itemView()->MouseClick(button, shift, x, y);
}

void UcpView::DoItemMouseDblClick(Qt::MouseButton button, Qt::KeyboardModifiers shift, int x, int y) {
    if (itemView()) itemView()->DoMouseDblClick(button, shift, x, y);
}

void UcpView::MouseDblClick(Qt::MouseButton button, Qt::KeyboardModifiers shift, int x, int y) {
    raiseEvent(OnDblClick, this, button, shift, x, y);
}

void UcpView::MouseLeave() {
    const bool isPressed = leftPressPoint_ != nowhere || rightPressPoint_ != nowhere;
    // Must run before hoverPoint_ is reset: it compares the item hovered so far with none, for
    // which (-1, -1) stands.
    if (allowActivatedItemState_ && !isPressed && IsActiveItemChanged(-1, -1)) Invalidate();
    hoverPoint_ = nowhere;
}

// Looks of an item.

bool UcpView::IsItemActive(int index, const QRect& rect) {
    // The strict test gives a shared edge to one item only: with items from 0 to 100 and from 100
    // to 200, a mouse at 100 is on the second.
    if (!hasItems() || areaSelecting_ || hoverPoint_ == nowhere || !UcpPointInRectStrict(rect, hoverPoint_))
        return false;
    // While a button is down, only the item that was pressed can look active.
    for (const QPoint& pressed : {leftPressPoint_, rightPressPoint_})
        if (pressed != nowhere && !UcpPointInRect(rect, pressed)) return false;
    UcpItem* item = collection()->GetItem(index);
    return item && itemView()->ItemHitTest(hoverPoint_.x(), hoverPoint_.y(), rect, item);
}

int UcpView::GetActiveItemIndex(QRect* rect) {
    if (hoverPoint_ == nowhere || leftPressPoint_ != nowhere || rightPressPoint_ != nowhere) return -1;
    const UcpItem* item = hitItem(hoverPoint_.x(), hoverPoint_.y(), rect);
    return item ? item->GetIndex() : -1;
}

bool UcpView::IsActiveItemChanged(int x, int y) {
    const auto itemAt = [this](const QPoint& point) { return point.x() < 0 ? nullptr : hitItem(point.x(), point.y()); };
    return itemAt(hoverPoint_) != itemAt({x, y});
}

UcpItemStateFlags UcpView::GetItemState(int index, const QRect& rect) {
    if (container_ && !container_->isEnabled()) return isDisabled;
    const UcpSelectedItems* selection = GetSelectedItems();
    UcpItemStateFlags state;
    state.setFlag(isSelected, looksSelected(selection->IsSelected(index), rect));
    state.setFlag(isFocused, index == selection->FocusedItemIndex());
    state.setFlag(isActivated, allowActivatedItemState_ && IsItemActive(index, rect));
    return state;
}

// Gives a preview while a rubber band is open and the selection itself is unchanged. Items outside
// stay selected only if Shift or Ctrl was held at the press. Ctrl flips the items inside: with
// item 1 selected, a band over 1 and 2 shows only 2 as selected.
bool UcpView::looksSelected(bool selected, const QRect& rect) const {
    if (!areaSelecting_) return selected;
    if (!UcpIsRectsIntersect(ComputeAreaSelectionBound(), rect))
        return selected && pressShift_ & (Qt::ShiftModifier | Qt::ControlModifier);
    return !(pressShift_ & Qt::ControlModifier && selected);
}

// Rubber band.

QPoint UcpView::insideVisibleArea(int x, int y) {
    const QRect area = VisibleArea();
    return {std::clamp(x, area.x(), rightOf(area)), std::clamp(y, area.y(), bottomOf(area))};
}

void UcpView::StartAreaSelection(int x, int y) {
    // SetCapture comes last in the test, so no capture is counted when the band is refused. It
    // adds to the one of the press, and EndAreaSelection gives it back.
    if (areaSelecting_ || !allowAreaSelection_ || !SetCapture(this)) return;
    areaSelecting_ = true;
    pressHandled_ = true;
    areaSelectionStart_ = areaSelectionEnd_ = insideVisibleArea(x, y);
    Invalidate();
}

void UcpView::UpdateAreaSelection(int x, int y) {
    if (!areaSelecting_) return;
    // Scrolling takes the real mouse position, since the distance outside sets the speed. The band
    // takes the clamped one.
    UpdateAutoScrollState(x, y);
    areaSelectionEnd_ = insideVisibleArea(x, y);
    Invalidate();
}

void UcpView::EndAreaSelection() {
    // The flag goes down first, so a nested call returns at once. The corners stay set until
    // AreaSelectionSelectItems is done, as ComputeAreaSelectionBound is built from them.
    if (!std::exchange(areaSelecting_, false)) return;
    StopAutoScroll();
    ReleaseCapture();
    Invalidate();
    const QPointer self(this);
    AreaSelectionSelectItems();
    if (self) areaSelectionStart_ = areaSelectionEnd_ = nowhere;
}

QRect UcpView::ComputeAreaSelectionBound() const {
    return rectOfEdges(std::min(areaSelectionStart_.x(), areaSelectionEnd_.x()),
                       std::min(areaSelectionStart_.y(), areaSelectionEnd_.y()),
                       std::max(areaSelectionStart_.x(), areaSelectionEnd_.x()),
                       std::max(areaSelectionStart_.y(), areaSelectionEnd_.y()));
}

namespace {

/// Pixels for each tick, for a mouse at `position` outside the edges `low` and `high`. The farther away and the longer
/// the content, the faster.
int autoScrollSpeed(const controls::SkinScrollBar& bar, int position, int low, int high) {
    const int distance = position < low ? position - low : std::max(0, position - high);
    const bool hasRoom = distance < 0 ? bar.Position() > bar.Min() : bar.Position() < bar.maximum();
    if (distance == 0 || !hasRoom || bar.isHidden() || !bar.isEnabled()) return 0;
    const double range = bar.Max() - bar.Min();
    // With Min 0, Max 2000 and PageSize 500 the factor is 1500 * 0.05 * 500 / 2000 = 18.75. A
    // distance of 150 gives 300^0.5 * 18.75, cut to 324. A distance of 300 would give 5625 and is
    // held to the range, 2000.
    const double factor = (range - bar.PageSize()) * 0.05 * bar.PageSize() / bar.Max();
    const double speed = std::min(std::pow(300.0, std::abs(distance) / 300.0) * factor, range);
    return static_cast<int>(distance < 0 ? -speed : speed);
}

}  // namespace

void UcpView::UpdateAutoScrollState(int x, int y) {
    if (!container_) return;
    const QRect area = VisibleArea();
    // The scrolling zones begin 5 pixels inside the area: with one from 0 to 400, below 5 and
    // above 395.
    autoScrollSpeedX_ = autoScrollSpeed(*container_->HorizontalScrollBar(), x, area.x() + 5, rightOf(area) - 5);
    autoScrollSpeedY_ = autoScrollSpeed(*container_->VerticalScrollBar(), y, area.y() + 5, bottomOf(area) - 5);
    if (autoScrollSpeedX_ != 0 || autoScrollSpeedY_ != 0)
        autoScrollAnimation_.Play();
    else
        autoScrollAnimation_.Stop();
}

void UcpView::StopAutoScroll() {
    autoScrollSpeedX_ = autoScrollSpeedY_ = 0;
    autoScrollAnimation_.Stop();
}

void UcpView::OnAutoScroll() {
    if (!container_) return;
    const QPointer self(this);
    auto* horizontal = container_->HorizontalScrollBar();
    horizontal->SetPosition(horizontal->Position() + autoScrollSpeedX_);
    // Moving the first bar may run handlers, so the view and its container are tested again before
    // the second.
    if (!self || !container_) return;
    auto* vertical = container_->VerticalScrollBar();
    vertical->SetPosition(vertical->Position() + autoScrollSpeedY_);
}

// Cursor and hints.

void UcpView::SetCursor(Qt::CursorShape cursor) {
    if (cursor == cursor_) return;
    cursor_ = cursor;
    SubControlsSetCursor();
}

Qt::CursorShape UcpView::GetCursorAt(int x, int y, bool& handled) {
    handled = false;
    if (!itemView()) return Qt::ArrowCursor;
    Qt::CursorShape cursor = itemView()->GetCursorAt(x, y, handled);
    if (!handled) cursor = Layouts().GetCursorAt(x, y, handled);
    if (!handled && UcpPointInRect(BackgroundRect(), {x, y})) cursor = cursor_;
    // `handled` ends up true whenever there is an item view, even outside the background, so
    // CheckCursorPointer then applies whatever was found.
    handled = true;
    return cursor;
}

void UcpView::CheckCursorPointer(int x, int y) {
    if (!itemView()) return;
    bool handled = false;
    const Qt::CursorShape cursor = GetCursorAt(x, y, handled);
    if (handled && cursor != container_->cursor().shape()) container_->setCursor(cursor);
}

void UcpView::OnStartHintTimerTick() {
    // DispatchMouseMove restarts the animation when the mouse moves, so the time tells how long it
    // has rested. The hint appears at the pointer's present place.
    if (!container_ || hintStartAnimation_.GetTime() < 500) return;
    hintStartAnimation_.Stop();
    DispatchShowHint(container_->pointer().x(), container_->pointer().y());
}

void UcpView::DispatchShowHint(int x, int y) {
    if (hasItems()) itemView()->DoShowHint(x, y);
}

void UcpView::ShowHint(int x, int y, const QString& text) {
    if (!container_) return;
    // QToolTip puts its tip this far from the given point, so taking it off first brings the tip's
    // corner to (x, y).
    const QPoint offsetOfQt(2, 16);
    QToolTip::showText(container_->mapToGlobal(QPoint(x, y)) - offsetOfQt, util::asMarkup(text), container_, {}, 2500);
}

void UcpView::HideHint() {
    hintStartAnimation_.Stop();
    QToolTip::hideText();
}

void UcpView::hideItemHint() {
    if (itemView())
        itemView()->DoHideHint();
    else
        HideHint();
}

// Dragging.

void UcpView::OnStartDrag(UcpDragControlObject*) {
    if (allowShowDragInfo_) ShowDragInfo();
}

void UcpView::ShowDragInfo() {
    if (dragWindow_ || !hasItems()) return;
    QRect rect;
    const UcpItem* item = GetItemAt(dragPoint_.x(), dragPoint_.y(), &rect);
    if (!item) return;
    const int index = item->GetIndex();
    const QSize size = itemView()->GetDraggedItemsWindowSize(index);
    if (size.isEmpty()) return;
    const QPoint centre(size.width() / 2, size.height() / 2);
    // The shift puts the pressed point in the middle of the window. With a size of 200 x 100 and
    // dragPoint_ at (340, 260), an item at (300, 240) moves by (-240, -210) to (60, 30).
    dragWindow_ = std::make_unique<DragWindow>(itemView(), size, index, rect.translated(centre - dragPoint_));
    moveDragWindow(container_->mapToGlobal(container_->pointer()));
    dragWindow_->show();
}

void UcpView::HideDragInfo() { dragWindow_ = nullptr; }

void UcpView::moveDragWindow(const QPoint& globalPoint) {
    if (!dragWindow_) return;
    const bool isCentred = dragWindowPosition_ == UcpDragWindowPositionKind::dwpkCenter;
    const QSize size = dragWindow_->size();
    const QPoint held = isCentred ? QPoint(size.width() / 2, size.height() / 2) : dragWindowOffset_;
    // `held` is the point of the window that lies under the pointer. When centred, a 200 x 100
    // window for a pointer at (500, 400) goes to (400, 350).
    dragWindow_->setGeometry(QRect(globalPoint - held, size));
    if (container_ && container_->DragObject()) dragWindow_->setAccepted(container_->DragObject()->Accepted());
}

}  // namespace folioport::itemview
