/*
 * Connects a view to its container, keeps its layout and scroll offsets current and paints it in
 * stages. A new skin, a new size or a change of the collection beyond a single item only marks the
 * layout stale; the next question about geometry runs ensureLayout, which computes the rectangles
 * and sets the scroll bars. A moved bar leads through OnScrollChange to setScrollOffsets, at once
 * or in the steps of an animation. Handlers called on the way may destroy the view, so methods
 * that go on after such a call watch it through a QPointer.
 */
#include "app/itemview/container/UcpView.h"

#include <algorithm>
#include <cmath>

#include "app/controls/DevicePixels.h"
#include "app/controls/Skin.h"
#include "app/controls/SkinScrollBar.h"
#include "app/itemview/container/DragWindow.h"
#include "app/itemview/container/UcpContainer.h"
#include "app/itemview/container/UcpDrawDescriptor.h"
#include "app/itemview/container/UcpInvalidateInfoItem.h"
#include "app/itemview/container/UcpItemView.h"
#include "app/itemview/container/drawEmptySurface.h"
#include "app/itemview/container/raiseEvent.h"
#include "app/itemview/container/rectangles.h"
#include "app/itemview/model/UcpCollection.h"
#include "app/itemview/model/UcpItem.h"
#include "app/itemview/model/UcpItemChangeEventDesc.h"
#include "app/itemview/model/UcpSelectedItems.h"

namespace folioport::itemview {

using controls::SkinScrollBar;

// The tick handlers capture this, which holds because the animations are members and end with the
// view. animationConnector_ is declared after them and is therefore destroyed first. The
// animations get a manager only in OnContainerConnected.
UcpView::UcpView(QObject* parent) : UcpSubControlsOwner(parent) {
    const auto connect = [this](UcpAnimation& animation, int multiplier, void (UcpView::*tick)()) {
        animation.SetIntervalMultiplier(multiplier);
        animation.OnTick = [this, tick](UcpAnimation*) { (this->*tick)(); };
        animationConnector_.ConnectAnimation(&animation);
    };
    connect(autoScrollAnimation_, 4, &UcpView::OnAutoScroll);
    connect(softScrollAnimation_, 4, &UcpView::OnSoftScroll);
    connect(idleAnimation_, 8, &UcpView::OnIdleTick);
    connect(hintStartAnimation_, 8, &UcpView::OnStartHintTimerTick);
    bordersPainter_.SetDrawClientEnabled(false);
    bordersPainter_.SetRgbaModeEnabled(true);
    UcpView::SetSkinPrefix(QStringLiteral("Default"));
}

UcpView::~UcpView() {
    // container_ is emptied before the call, so whatever the container asks of this view meanwhile
    // finds no container. The container itself lives on without a view.
    if (UcpContainer* container = std::exchange(container_, nullptr)) container->SetView(nullptr);
}

UcpContainer* UcpView::Container() const { return container_; }

UcpCollection* UcpView::collection() const { return container_ ? container_->Collection() : nullptr; }

UcpItemView* UcpView::itemView() const { return container_ ? container_->ItemView() : nullptr; }

bool UcpView::hasItems() const { return collection() && itemView(); }

// Gestures, hint and drag picture end while the old container is still connected. container_ is
// changed before each SetView, so a call back into SetContainer with the same value returns at the
// first line instead of recursing.
void UcpView::SetContainer(UcpContainer* container) {
    if (container == container_) return;
    HideHint();
    HideDragInfo();
    CancelPress();
    releaseCollectionLock();  // the end of the collection's update won't come here
    scrollOffsetX_ = scrollOffsetY_ = 0;
    if (UcpContainer* old = std::exchange(container_, nullptr)) old->SetView(nullptr);
    container_ = container;
    if (container) container->SetView(this);
    OnContainerConnected();
}

void UcpView::OnContainerConnected() {
    animationConnector_.AttachToManager(container_ ? container_->AnimationManager() : nullptr);
    if (!container_) return;
    SetSkinData(container_->SkinData());
    if (container_->hasFocus()) focusedPart_ = this;
    // OnCollectionConnected is virtual and reaches the selection, so the view may be gone when it
    // returns.
    const QPointer self(this);
    OnCollectionConnected();
    if (self) ResetIdle();
}

// Unless the view itself has the mouse, the press is cancelled, and a focused part loses its focus
// to the view, or to nobody if the container has no keyboard focus.
void UcpView::OnItemViewConnected() {
    if (captureOwner_ != this) CancelPress();
    if (focusedPart_ != this) focusedPart_ = container_ && container_->hasFocus() ? this : nullptr;
    InvalidateViewportParams();
}

void UcpView::OnCollectionConnected() {
    releaseCollectionLock();
    InvalidateViewportParams();
    // Asks the member and not GetSelectedItems, so that connecting doesn't create a selection
    // nobody has used yet.
    if (selectedItems_) selectedItems_->OnCollectionConnected();
}

void UcpView::OnCollectionBeginUpdate() {
    GetSelectedItems()->OnCollectionBeginUpdate();
    // The collection holds at most one lock, however often it reports a beginning. That keeps its
    // lock apart from those of BeginUpdate's other callers, and releaseCollectionLock can give it
    // back without touching theirs.
    if (!std::exchange(collectionLockHeld_, true)) BeginUpdate();
}

void UcpView::releaseCollectionLock() {
    if (std::exchange(collectionLockHeld_, false)) EndUpdate();
}

// The lock goes first, so the selection finishes its update with the view's own collection lock
// already released.
void UcpView::OnCollectionEndUpdate() {
    releaseCollectionLock();
    GetSelectedItems()->OnCollectionEndUpdate();
}

// A change of one item repaints its visible parts and leaves layout and selection alone. Any other
// change makes the layout stale before the selection hears of it, so geometry asked for from there
// is computed anew.
void UcpView::OnCollectionChange(const UcpEventDescription* description) {
    if (auto* change = dynamic_cast<const UcpItemChangeEventDesc*>(description)) {
        if (isLayoutStale_) return;  // all is painted anew
        for (const auto& part : visibleParts(change->Item)) PartialInvalidate(part.get());
        return;
    }
    InvalidateViewportParams();
    GetSelectedItems()->OnCollectionChange(description);
}

std::vector<std::unique_ptr<UcpInvalidateInfo>> UcpView::visibleParts(UcpItem* item) {
    std::vector<std::unique_ptr<UcpInvalidateInfo>> parts;
    const int index = item->GetIndex();
    // Clipping to the visible area keeps the repaint off borders and bars when an item is only
    // partly in sight.
    if (auto part = UcpInvalidateInfoItem::Create(index, GetItemRect(index) & VisibleArea()))
        parts.push_back(std::move(part));
    return parts;
}

// Selection.

UcpSelectedItems* UcpView::GetSelectedItems() {
    if (!selectedItems_) selectedItems_ = CreateSelectedItems();
    return selectedItems_.get();
}

std::unique_ptr<UcpSelectedItems> UcpView::CreateSelectedItems() { return std::make_unique<UcpSelectedItems>(this); }

int UcpView::SelectionAnchor() { return GetSelectedItems()->SelectionAnchor(); }

void UcpView::SetSelectionAnchor(int index) { GetSelectedItems()->SetSelectionAnchor(index); }

// Each of these steps can run foreign code, so the view is checked again before the next one. The
// caller's handler comes last, when scrolling has been started and container and item view know of
// the change.
void UcpView::OnSelectionChanged(const UcpEventDescription* description) {
    Invalidate();
    const QPointer self(this);
    if (allowMakeFocusedVisible_) MakeFocusedVisible(description);
    if (self && container_) container_->OnSelectionChanged();
    if (self && itemView()) itemView()->OnSelectionChanged();
    if (self) raiseEvent(OnSelectionChange, this, description);
}

void UcpView::MakeFocusedVisible(const UcpEventDescription* description) {
    auto* change = dynamic_cast<const UcpSelectionChangeEventDesc*>(description);
    // Only a moved focus scrolls; an index below 0 means there is no item to show. Going through
    // the scroll bar lets soft scrolling apply.
    if (change && change->Kind == UcpSelectionChangeKind::sckFocus && change->Index >= 0)
        MakeVisible(change->Index, true);
}

// Skin.

void UcpView::SetSkinData(controls::Skin* skin) {
    // Only the pointer is kept, without ownership: the skin must outlive its use here or be
    // replaced first.
    skinData_ = skin;
    backgroundPainter_.SetSkinData(skin);
    bordersPainter_.SetSkinData(skin);
    Layouts().SetSkinData(skin);
    ChangeSkinData();
}

void UcpView::SetSkinDataName(const QString& name) {
    skinDataName_ = name;
    backgroundPainter_.SetSkinDataName(name);
    bordersPainter_.SetSkinDataName(name);
    Layouts().SetSkinDataName(name);
    ChangeSkinData();
}

void UcpView::ChangeSkinData() {
    backgroundPainter_.ChangeSkinData();
    bordersPainter_.ChangeSkinData();
    Layouts().ChangeSkinData();
    InvalidateViewportParams();
}

void UcpView::SetSkinPrefix(const QString& prefix) {
    if (prefix.trimmed().isEmpty() || prefix == skinPrefix_) return;
    skinPrefix_ = prefix;
    // The name for the borders isn't set here but at each drawing, since it depends on the focus.
    backgroundPainter_.SetRectName("Views." + prefix + ".Background");
    InvalidateViewportParams();
}

// Layout.

void UcpView::EndUpdate() {
    // Updates nest: after two BeginUpdate only the second EndUpdate repaints. A surplus call is
    // ignored, so the count can't fall below 0.
    if (updateCount_ > 0 && --updateCount_ == 0) Invalidate();
}

void UcpView::InvalidateViewportParams() {
    isLayoutStale_ = true;
    Invalidate();
}

void UcpView::Invalidate() {
    if (container_) container_->Invalidate();
}

bool UcpView::PartialInvalidate(const UcpInvalidateInfo* info) {
    return container_ && container_->PartialInvalidate(info);
}

void UcpView::ensureLayout() {
    if (isLayoutStale_ && !isLayingOut_) UpdateViewportParams();
}

void UcpView::UpdateViewportParams() {
    const int oldX = scrollOffsetX_, oldY = scrollOffsetY_;
    isLayingOut_ = true;
    // Cleared before the passes, so a change reported during them marks the layout stale again and
    // isn't lost. isLayingOut_ meanwhile keeps the geometry getters from starting a layout within
    // the layout.
    isLayoutStale_ = false;
    // A bar that comes or goes changes the room for the items, which may bring or take the other bar.
    for (int pass = 0; pass < 4; ++pass) {
        UpdateBackgroundRect();
        UpdateVisibleArea();
        UpdateVisibleItemsRect();
        UpdateItemsBound();
        // The bars are set at most three times. The fourth pass only fits the rectangles to the
        // last change, which ends the loop even if the two bars keep bringing and taking each
        // other.
        if (pass == 3 || !UpdateScrolls()) break;
    }
    isLayingOut_ = false;
    // Who only asked for a place doesn't expect to be destroyed by a handler.
    if (oldX != scrollOffsetX_ || oldY != scrollOffsetY_)
        QMetaObject::invokeMethod(
            this, [this] { tellScrolled(); }, Qt::QueuedConnection);
}

bool UcpView::UpdateScrolls() {
    if (!container_) return false;
    int range = 0, page = 0;
    ComputeScrollRangesX(range, page);
    bool changed = updateScroll(container_->HorizontalScrollBar(), range, page);
    ComputeScrollRangesY(range, page);
    changed |= updateScroll(container_->VerticalScrollBar(), range, page);

    // Soft scrolling goes on from where it is.
    const int x = container_->HorizontalScrollBar()->Position(), y = container_->VerticalScrollBar()->Position();
    if (!softScrollAnimation_.IsPlaying()) {
        scrollOffsetX_ = ComputeAlignedScrollOffsetX(x);
        scrollOffsetY_ = ComputeAlignedScrollOffsetY(y);
    } else {
        // The content may have shrunk during the animation; the offset must not stay beyond the
        // new end.
        scrollOffsetX_ = std::min(scrollOffsetX_, container_->HorizontalScrollBar()->maximum());
        scrollOffsetY_ = std::min(scrollOffsetY_, container_->VerticalScrollBar()->maximum());
    }
    return changed;
}

bool UcpView::updateScroll(SkinScrollBar* bar, int range, int page) {
    const bool isNeeded = range > page;
    // Changing range or position may report a moved bar; the flag makes OnScrollChange ignore it.
    isSettingBars_ = true;
    bar->SetRange(0, range, page);
    bar->SetLargeChange(range / 10);
    if (!isNeeded) bar->SetPosition(0);
    isSettingBars_ = false;
    if (updateScrollMode_ == UcpUpdateScrollMode::usmNone) return false;
    bar->setEnabled(isNeeded);
    // isHidden equals isNeeded just when the bar must change: hidden but needed, or shown but not
    // needed. Only then is true returned, which asks for another pass.
    if (updateScrollMode_ == UcpUpdateScrollMode::usmEnable || bar->isHidden() != isNeeded) return false;
    bar->setVisible(isNeeded);
    return true;
}

// The range is never smaller than the page. Items 300 wide in an area of 500 give 500 and 500,
// which updateScroll takes as no need for a bar.
void UcpView::ComputeScrollRangesX(int& range, int& page) {
    page = visibleArea_.width();
    range = std::max(itemsBound_.width(), page);
}

void UcpView::ComputeScrollRangesY(int& range, int& page) {
    page = visibleArea_.height();
    range = std::max(itemsBound_.height(), page);
}

void UcpView::SetUpdateScrollMode(UcpUpdateScrollMode mode) {
    if (mode == updateScrollMode_) return;
    updateScrollMode_ = mode;
    InvalidateViewportParams();
}

// Scrolling.

QPoint UcpView::ScrollToGlobal(const QPoint& point) {
    if (!container_) return point;
    return point + QPoint(container_->HorizontalScrollBar()->isHidden() ? 0 : scrollOffsetX_,
                          container_->VerticalScrollBar()->isHidden() ? 0 : scrollOffsetY_);
}

// The inner difference is the scroll offset, with 0 for a hidden bar, so this undoes
// ScrollToGlobal exactly.
QPoint UcpView::GlobalToScroll(const QPoint& point) { return point - (ScrollToGlobal(point) - point); }

int UcpView::GetScrollIncrementSizeX(bool forward, int position) {
    return smallStep(container_ ? container_->HorizontalScrollBar() : nullptr, forward, position);
}

int UcpView::GetScrollIncrementSizeY(bool forward, int position) {
    return smallStep(container_ ? container_->VerticalScrollBar() : nullptr, forward, position);
}

// With alignment the way leads to a multiple of the step. For a step of 10, position 25 gives 5
// forward and -5 back; position 30 gives 10 and -10. Position 0 gives 0 back, so it never leads
// below the start.
int UcpView::smallStep(const SkinScrollBar* bar, bool forward, int position) const {
    const int step = bar ? std::max(1, bar->SmallChange()) : 1;
    if (!allowScrollAlignment_) return forward ? step : -step;
    return forward ? step - position % step : -((position - 1) % step + 1);
}

// Asking for the step before target + 1 finds the start of the step that holds target, and leaves
// a target that is already a start in place. With steps of 10, 25 becomes 20 and 30 stays 30. At a
// maximum of 105, target 105 becomes 110.
int UcpView::ComputeAlignedScrollOffsetX(int target) {
    if (!container_) return scrollOffsetX_;
    if (!allowScrollAlignment_ || target < 0) return std::max(target, 0);
    // One step beyond the end, so that the last item can be seen whole.
    if (target >= container_->HorizontalScrollBar()->maximum()) return target + GetScrollIncrementSizeX(true, target);
    return target + 1 + GetScrollIncrementSizeX(false, target + 1);
}

int UcpView::ComputeAlignedScrollOffsetY(int target) {
    if (!container_) return scrollOffsetY_;
    if (!allowScrollAlignment_ || target < 0) return std::max(target, 0);
    if (target >= container_->VerticalScrollBar()->maximum()) return target + GetScrollIncrementSizeY(true, target);
    return target + 1 + GetScrollIncrementSizeY(false, target + 1);
}

void UcpView::SetSoftScrollInertia(int inertia) {
    // OnSoftScroll divides by this value, so 0 must not get in.
    if (inertia >= 1) softScrollInertia_ = inertia;
}

void UcpView::SetScrollsPosHard(int vertical, int horizontal) {
    if (!container_) return;
    // The bars need their current ranges before they are given positions.
    ensureLayout();
    isSettingBars_ = true;
    if (vertical >= 0) container_->VerticalScrollBar()->SetPosition(vertical);
    if (horizontal >= 0) container_->HorizontalScrollBar()->SetPosition(horizontal);
    isSettingBars_ = false;
    // The positions are read back from the bars, which may have limited them. An axis with a
    // negative argument keeps the offset that is drawn, even if its bar is ahead.
    setScrollOffsets(
        horizontal >= 0 ? ComputeAlignedScrollOffsetX(container_->HorizontalScrollBar()->Position()) : scrollOffsetX_,
        vertical >= 0 ? ComputeAlignedScrollOffsetY(container_->VerticalScrollBar()->Position()) : scrollOffsetY_);
}

void UcpView::OnScrollChange(SkinScrollBar*) {
    if (!container_ || isSettingBars_) return;
    ensureLayout();
    // Only starts the animation. Each tick reads the bars again, so moving a bar further meanwhile
    // simply changes the goal.
    if (allowSoftScroll_ && !allowScrollAlignment_ && softScrollInertia_ > 1) return softScrollAnimation_.Play();
    setScrollOffsets(ComputeAlignedScrollOffsetX(container_->HorizontalScrollBar()->Position()),
                     ComputeAlignedScrollOffsetY(container_->VerticalScrollBar()->Position()));
}

void UcpView::OnSoftScroll() {
    if (!container_) return softScrollAnimation_.Stop();
    ensureLayout();
    const int x = container_->HorizontalScrollBar()->Position(), y = container_->VerticalScrollBar()->Position();
    const int distanceX = x - scrollOffsetX_, distanceY = y - scrollOffsetY_;
    if (std::abs(distanceX) <= 1 && std::abs(distanceY) <= 1) {
        softScrollAnimation_.Stop();
        return setScrollOffsets(x, y);
    }
    // A part of the way, rounded up to a whole pixel.
    const auto step = [inertia = softScrollInertia_](int distance) {
        // Division drops the fraction, so inertia - 1 is added away from zero first. With inertia
        // 5 a distance of 12 gives 3, -12 gives -3 and 2 still gives 1; without the rounding the
        // last would be 0 and scrolling would never arrive.
        return (distance + (distance > 0 ? inertia - 1 : 1 - inertia)) / inertia;
    };
    setScrollOffsets(scrollOffsetX_ + step(distanceX), scrollOffsetY_ + step(distanceY));
}

void UcpView::setScrollOffsets(int x, int y) {
    if (x == scrollOffsetX_ && y == scrollOffsetY_) return;
    // The band's start is in client coordinates and has to move with the items: scrolling from 100
    // to 130 moves it up by 30.
    if (areaSelecting_) areaSelectionStart_ += QPoint(scrollOffsetX_ - x, scrollOffsetY_ - y);
    scrollOffsetX_ = x;
    scrollOffsetY_ = y;
    Invalidate();
    // Comes last because a handler may destroy the view; no member may be touched after it.
    tellScrolled();
}

void UcpView::tellScrolled() {
    const QPointer self(this);
    ResetIdle();
    if (self) OnScrollOffsetChange();
}

void UcpView::OnScrollOffsetChange() {
    if (container_) raiseEvent(OnScrollOffsetsChanged, container_, scrollOffsetX_, scrollOffsetY_);
}

void UcpView::OnResize() {
    InvalidateViewportParams();
    ResetIdle();
}

void UcpView::SetIdleInterval(int milliseconds) {
    if (milliseconds >= 0) idleInterval_ = milliseconds;
}

void UcpView::ResetIdle() {
    idle_ = false;
    idleAnimation_.Restart();
    if (container_) container_->OnViewIdleReset();
}

void UcpView::OnIdleTick() {
    // The animation ticks more often than the idle time ends. Once it has ended the animation
    // stops, so OnIdle comes once until ResetIdle starts the time again.
    if (idleAnimation_.GetTime() < idleInterval_) return;
    idleAnimation_.Stop();
    idle_ = true;
    const QPointer self(this);
    if (container_) container_->OnViewIdle();
    if (self) raiseEvent(OnIdle, this);
}

// Drawing.

void UcpView::Draw(UcpDrawDescriptor* descriptor) {
    // What is skipped here is made up for by the last EndUpdate, which asks for a repaint.
    if (IsUpdatingLocked()) return;
    for (auto draw : {&UcpView::DrawBackground, &UcpView::DrawBeforeItems, &UcpView::DrawItems,
                      &UcpView::DrawAfterItems, &UcpView::DrawBorders}) {
        // Each stage gets its own state, so a rectangle or clip it changes, as DrawBorders and
        // DrawAreaSelection do, doesn't reach the next.
        descriptor->PushState();
        (this->*draw)(descriptor);
        descriptor->PopState();
    }
}

void UcpView::DrawBackground(UcpDrawDescriptor* descriptor) {
    if (!backgroundPainter_.DrawSkinRect(*descriptor))
        drawEmptySurface(descriptor->painter(), descriptor->GetDrawRect(), skinData_);
}

void UcpView::DrawAfterItems(UcpDrawDescriptor* descriptor) {
    if (!areaSelecting_) return;
    // Keeps the band's clip from a derived class that goes on drawing after calling this method.
    descriptor->PushState();
    DrawAreaSelection(descriptor);
    descriptor->PopState();
}

void UcpView::DrawBorders(UcpDrawDescriptor* descriptor) {
    const bool isFocused = container_ && container_->hasFocus();
    bordersPainter_.SetRectName("Views." + skinPrefix_ + (isFocused ? ".Borders.Focused" : ".Borders"));
    // The borders run around the area without the scroll bars, not around the whole client area.
    descriptor->GetDrawRect() = BackgroundRect();
    bordersPainter_.DrawSkinRect(*descriptor);
}

void UcpView::DrawAreaSelection(UcpDrawDescriptor* descriptor) {
    QPainter& painter = descriptor->painter();
    const QColor fill = skinData_ ? skinData_->colors().band : QColor(143, 143, 143, 127);
    const QColor edge = skinData_ ? skinData_->colors().accent : QColor(207, 207, 207, 127);
    const controls::DevicePixels devicePixels(painter);
    const QRect area = devicePixels.map(visibleArea_);
    // The band can be millions of pixels high; edges out of sight stay just outside.
    const QRect band = devicePixels.map(ComputeAreaSelectionBound() & visibleArea_.adjusted(-2, -2, 2, 2));
    const int line = devicePixels.map(1.0);
    painter.setClipRect(area, Qt::IntersectClip);
    painter.fillRect(band, fill);
    // Top and bottom take the full width, and the sides leave out one line at each end. The edge
    // colour can be translucent, so corners painted twice would stand out. A band 100 high with a
    // line of 2 gets sides 96 high.
    for (const QRect& side :
         {QRect(band.x(), band.y(), band.width(), line), QRect(band.x(), bottomOf(band) - line, band.width(), line),
          QRect(band.x(), band.y() + line, line, band.height() - 2 * line),
          QRect(rightOf(band) - line, band.y() + line, line, band.height() - 2 * line)})
        painter.fillRect(side, edge);
}

}  // namespace folioport::itemview
