/*
 * Joins a view, an item view and a collection in one widget, and passes Qt's events and their
 * notices between them. Painting goes through a kept picture: Invalidate and PartialInvalidate
 * mark it stale, and the next paint redraws what is needed. One button press at a time is
 * remembered, so that a lost release can be made up for by cancelPress. A drag begins with
 * BeginDrag, follows the mouse through dragTo and ends once in endDrag. Handlers may destroy the
 * container, hence the QPointers to itself that are asked after outside calls.
 */
#include "app/itemview/container/UcpContainer.h"

#include <QApplication>
#include <QContextMenuEvent>
#include <QMenu>
#include <QPainter>
#include <cstdlib>

#include "app/controls/DevicePixels.h"
#include "app/controls/Skin.h"
#include "app/controls/SkinScrollBar.h"
#include "app/itemview/animation/UcpAnimationManager.h"
#include "app/itemview/container/UcpDragControlObject.h"
#include "app/itemview/container/UcpDrawDescriptor.h"
#include "app/itemview/container/UcpInvalidateInfo.h"
#include "app/itemview/container/UcpItemView.h"
#include "app/itemview/container/UcpView.h"
#include "app/itemview/container/drawEmptySurface.h"
#include "app/itemview/container/raiseEvent.h"
#include "app/itemview/model/UcpCollection.h"

namespace folioport::itemview {

using controls::SkinScrollBar;

namespace {

// The containers share one manager and keep it alive together. When the last lets go it is
// destroyed, and the next container makes a new one.
std::shared_ptr<UcpAnimationManager> sharedAnimationManager() {
    static std::weak_ptr<UcpAnimationManager> shared;
    auto manager = shared.lock();
    if (!manager) shared = manager = std::make_shared<UcpAnimationManager>();
    return manager;
}

// isHidden() asks for the bar's own setting, so the answer doesn't depend on whether the window is
// on the screen.
bool canScroll(const SkinScrollBar* bar) { return !bar->isHidden() && bar->isEnabled(); }

UcpContainer* containerAt(const QPoint& globalPoint) {
    const auto isTransparent = [](const QWidget* widget) {
        return widget->window()->windowFlags().testFlag(Qt::WindowTransparentForInput);
    };
    QWidget* widget = QApplication::widgetAt(globalPoint);
    if (widget && isTransparent(widget)) {  // not every platform looks through the drag window
        widget = nullptr;
        for (QWidget* window : QApplication::topLevelWidgets())
            if (window->isVisible() && !isTransparent(window) && window->geometry().contains(globalPoint)) {
                // Null where the window has no child at that point; the window itself is taken
                // then.
                QWidget* child = window->childAt(window->mapFromGlobal(globalPoint));
                widget = child ? child : window;
            }
    }
    while (widget && !dynamic_cast<UcpContainer*>(widget)) widget = widget->parentWidget();
    // The loop stops only at null or at a widget that the dynamic_cast has recognised.
    return static_cast<UcpContainer*>(widget);
}

}  // namespace

UcpContainer::UcpContainer(QWidget* parent)
    : QWidget(parent),
      verticalScrollBar_(new SkinScrollBar(Qt::Vertical, this)),
      horizontalScrollBar_(new SkinScrollBar(Qt::Horizontal, this)),
      animationManager_(sharedAnimationManager()) {
    setFocusPolicy(Qt::StrongFocus);
    // Moves are needed without a button down too, for what is under the mouse.
    setMouseTracking(true);
    // Qt needn't clear the background, because the picture covers the whole widget.
    setAttribute(Qt::WA_OpaquePaintEvent);
    addScrollBar(verticalScrollBar_);
    addScrollBar(horizontalScrollBar_);
}

UcpContainer::~UcpContainer() {
    // The cursor is set for the whole application and would outlast the container.
    if (dragObject_) QApplication::restoreOverrideCursor();
    // Let go here, while the container is still whole, because each of these calls goes out to the
    // part that is leaving.
    SetView(nullptr);
    SetItemView(nullptr);
    SetCollection(nullptr);
}

void UcpContainer::addScrollBar(SkinScrollBar* bar) {
    bar->hide();
    bar->SetSmallChange(40);  // pixels, where the view has no lines to go by
    bar->setCursor(Qt::ArrowCursor);
    bar->installEventFilter(this);
    bar->OnChange = [this](SkinScrollBar* sender) {
        if (view_) view_->OnScrollChange(sender);
    };
    // Up means forward here, down means back.
    bar->OnUpButtonClick = [this](SkinScrollBar* sender) { scrollStep(sender, true); };
    bar->OnDownButtonClick = [this](SkinScrollBar* sender) { scrollStep(sender, false); };
}

UcpView* UcpContainer::View() const { return view_; }

void UcpContainer::SetView(UcpView* view) {
    if (view == view_) return;
    for (SkinScrollBar* bar : {verticalScrollBar_, horizontalScrollBar_}) {
        // Until the view has laid itself out both bars are shown but can't be used.
        bar->setVisible(true);
        bar->setEnabled(false);
    }
    if (const QPointer old = view_) {
        // Cleared before the old view is told, so that a SetView(nullptr) from there returns at
        // once. It also keeps the resetting of the bars below from reaching a view.
        view_ = nullptr;
        old->SetContainer(nullptr);
        verticalScrollBar_->SetPosition(0);
        horizontalScrollBar_->SetPosition(0);
    }
    view_ = view;
    if (view) view->SetContainer(this);
    Invalidate();
}

UcpItemView* UcpContainer::ItemView() const { return itemView_; }

void UcpContainer::SetItemView(UcpItemView* itemView) {
    if (itemView == itemView_) return;
    if (const QPointer old = itemView_) {
        // Cleared before the call for the same reason as in SetView.
        itemView_ = nullptr;
        old->SetContainer(nullptr);
    }
    itemView_ = itemView;
    if (itemView) {
        itemView->SetContainer(this);
        itemView->SetSkinData(skinData_);
    }
    // Told last, when the new item view has its container and its skin.
    if (view_) view_->OnItemViewConnected();
}

UcpCollection* UcpContainer::Collection() const { return collection_; }

void UcpContainer::SetCollection(UcpCollection* collection) {
    if (collection == collection_) return;
    if (const QPointer old = collection_) {
        collection_ = nullptr;
        // The collection hears of it after collection_ is cleared, so nothing it does on the way
        // comes back to it through this container.
        old->DetachContainer(this);
    }
    collection_ = collection;
    if (collection) collection->AttachContainer(this);
    if (view_) view_->OnCollectionConnected();
}

SkinScrollBar* UcpContainer::VerticalScrollBar() {
    // Laid out first, so that the caller doesn't read a bar from before the last change.
    if (view_) view_->ensureLayout();
    return verticalScrollBar_;
}

SkinScrollBar* UcpContainer::HorizontalScrollBar() {
    if (view_) view_->ensureLayout();
    return horizontalScrollBar_;
}

void UcpContainer::SetSkinData(controls::Skin* skin) {
    skinData_ = skin;
    // Replaces the subscription to the former skin; without a skin an empty one takes its place.
    skinSubscription_ = skin ? skin->subscribe(*this) : Subscription();
    setPalette(skin ? skin->palette() : QPalette());
    verticalScrollBar_->SetSkinData(skin);
    horizontalScrollBar_->SetSkinData(skin);
    // The bars' sizes may come from the skin, so they are placed again.
    placeScrollBars();
    if (view_) view_->SetSkinData(skin);
    if (itemView_) itemView_->SetSkinData(skin);
    Invalidate();
}

void UcpContainer::ChangeSkinData() {
    if (skinData_) setPalette(skinData_->palette());
    if (view_) view_->ChangeSkinData();
    if (itemView_) itemView_->ChangeSkinData();
    Invalidate();
}

// Painting.

void UcpContainer::Invalidate() {
    // Marks the picture stale even if a paint is already on its way.
    InvalidateCache();
    if (isPaintAwaited_) return;  // a hundred thousand changes ask Qt once
    // Set only if Qt will really send a paint. While the widget is hidden or its updates are off,
    // update() does nothing, and a flag set then would hold back later requests.
    isPaintAwaited_ = isVisible() && updatesEnabled();
    update();
}

void UcpContainer::InvalidateCache() {
    // All will be drawn, so a part that was noted no longer matters.
    pendingInvalidateInfo_ = nullptr;
    isPictureFresh_ = false;
}

bool UcpContainer::PartialInvalidate(const UcpInvalidateInfo* info) {
    // Only one part can be noted, and only on a picture that is otherwise up to date. A second one
    // before the paint makes it a full redraw, and the result is false.
    if (!info || !isPictureFresh_ || pendingInvalidateInfo_) {
        Invalidate();
        return false;
    }
    // Cloned, because it is needed at the next paint, when the caller's own may be gone.
    pendingInvalidateInfo_ = info->Clone();
    update(info->Region());
    return true;
}

void UcpContainer::paintEvent(QPaintEvent*) {
    // Reset before the drawing, so that an Invalidate from within it asks Qt again.
    isPaintAwaited_ = false;
    QPainter painter(this);
    const controls::DevicePixels devicePixels(painter);
    const QRect place = devicePixels.map(rect());
    refreshPicture(place.size(), devicePixels.ratio(), devicePixels.map(QPointF()) - place.topLeft());
    painter.drawImage(QRect(place.topLeft(), picture_.size()), picture_);
    if (verticalScrollBar_->isHidden() || horizontalScrollBar_->isHidden()) return;
    // With both bars shown, the square between their ends belongs to neither. At 300 by 200 with
    // bars of 17 it starts at 283, 183.
    const QRect corner(QPoint(horizontalScrollBar_->width(), verticalScrollBar_->height()), rect().bottomRight());
    painter.fillRect(devicePixels.map(corner), verticalScrollBar_->palette().window());
}

// At a fractional ratio the window may begin within a pixel: `start` is where, in device pixels. The picture takes part
// in that, so that its last row and column are those of the window.
void UcpContainer::refreshPicture(QSize pixels, qreal ratio, QPointF start) {
    if (picture_.size() != pixels || picture_.devicePixelRatio() != ratio || pictureStart_ != start) {
        picture_ = QImage(pixels, QImage::Format_RGB32);
        picture_.setDevicePixelRatio(ratio);
        // Shown as it is if the view is locked and can't draw yet.
        picture_.fill(palette().color(backgroundRole()));
        pictureStart_ = start;
        InvalidateCache();
    }
    if (isPictureFresh_ && !pendingInvalidateInfo_) return;
    if (view_ && view_->IsUpdatingLocked()) return;  // its end asks for another paint
    // Before isPictureFresh_ is set: what the layout makes stale is drawn right below, and would
    // otherwise leave the new picture marked as stale.
    if (view_) view_->ensureLayout();

    // What becomes stale from here on leads to another paint.
    isPictureFresh_ = true;
    // Taken out of the field, so that a part invalidated during the drawing can be noted for the
    // next paint.
    const auto invalidateInfo = std::move(pendingInvalidateInfo_);
    QPainter painter(&picture_);
    // From device pixels to the painter's units: a start of 0.5 at a ratio of 1.25 moves
    // everything by 0.4.
    painter.translate(start / ratio);
    painter.setFont(font());
    if (invalidateInfo) {
        QRegion region;
        const controls::DevicePixels devicePixels(painter);
        // Put together in device pixels, so that the edge of the redrawn part doesn't cut through
        // one.
        for (const QRect& rect : invalidateInfo->Region()) region += devicePixels.map(rect);
        painter.setClipRegion(region);
    }
    if (view_) {
        UcpDrawDescriptor descriptor(painter, rect(), invalidateInfo.get());
        view_->Draw(&descriptor);
    } else {
        drawEmptySurface(painter, rect(), skinData_);
    }
}

void UcpContainer::resizeEvent(QResizeEvent*) {
    // The bars are moved before the view hears of the new size.
    placeScrollBars();
    if (view_)
        view_->OnResize();
    else
        Invalidate();
    raiseEvent(OnResize, this);
}

void UcpContainer::placeScrollBars() {
    const int barWidth = verticalScrollBar_->sizeHint().width(), barHeight = horizontalScrollBar_->sizeHint().height();
    // Each bar gives way to the other only if that one is shown. At 300 by 200 with bars of 17 the
    // vertical one is 183 high, or 200 if the horizontal one is hidden.
    const int bottom = height() - (horizontalScrollBar_->isHidden() ? 0 : barHeight);
    const int right = width() - (verticalScrollBar_->isHidden() ? 0 : barWidth);
    verticalScrollBar_->setGeometry(width() - barWidth, 0, barWidth, bottom);
    horizontalScrollBar_->setGeometry(0, height() - barHeight, right, barHeight);
}

void UcpContainer::changeEvent(QEvent* event) {
    QWidget::changeEvent(event);
    switch (event->type()) {
        case QEvent::EnabledChange:
            Invalidate();
            // A disabled widget gets no mouse events, so the release is made up here, with the
            // modifiers of the press and the last known position.
            if (!isEnabled() && pressedButton_ != Qt::NoButton && view_)
                view_->DispatchMouseUp(std::exchange(pressedButton_, Qt::NoButton), pressModifiers_, pointer_.x(),
                                       pointer_.y());
            break;
        case QEvent::FontChange:
        case QEvent::PaletteChange:
        case QEvent::StyleChange: Invalidate(); break;
        default: break;
    }
}

// Mouse.

bool UcpContainer::noteMouse(const QMouseEvent* event) {
    modifiers_ = event->modifiers();
    pointer_ = event->position().toPoint();
    // A drag always hangs on the left button, whatever was pressed before it.
    const Qt::MouseButton held = dragObject_ ? Qt::LeftButton : pressedButton_;
    // Still down, and not pressed anew: a second press of the held button means that its release
    // was missed.
    const bool isHeld = event->buttons() & held && event->button() != held;
    // On its own release the button is no longer among buttons(), so this case is asked for
    // separately.
    const bool isReleased = event->type() == QEvent::MouseButtonRelease && event->button() == held;
    if (held == Qt::NoButton || isHeld || isReleased) return true;
    // The release went to somebody else.
    const QPointer self(this);
    cancelPress();
    return self;
}

void UcpContainer::mousePressEvent(QMouseEvent* event) {
    if (!noteMouse(event) || dragObject_ || !view_) return;
    // Noted before the view is told, so that a handler that opens a dialog or starts a drag finds
    // a press to cancel.
    pressedButton_ = event->button();
    pressModifiers_ = event->modifiers();
    const QPointer view = view_;
    view->DispatchMouseDown(event->button(), event->modifiers(), pointer_.x(), pointer_.y());
    // The view takes the focus itself if the press gave it to none of its parts, unless a handler
    // has destroyed or detached it.
    if (view && view->Container() && !view->FocusedPart()) view->SetFocused(view);
}

void UcpContainer::mouseMoveEvent(QMouseEvent* event) {
    if (!noteMouse(event)) return;
    if (dragObject_) return dragTo(event->globalPosition().toPoint());
    if (!view_) return;
    const QPointer view = view_;
    // Copied, since the handlers of the entering may destroy the container before the move is
    // passed on.
    const QPoint point = pointer_;
    // One entering until the next leaveEvent.
    if (!std::exchange(isMouseInside_, true)) view->DispatchMouseEnter(point.x(), point.y());
    if (view) view->DispatchMouseMove(event->modifiers(), point.x(), point.y());
}

void UcpContainer::mouseReleaseEvent(QMouseEvent* event) {
    if (!noteMouse(event)) return;
    if (event->button() == pressedButton_) pressedButton_ = Qt::NoButton;
    if (!dragObject_) {
        if (view_) view_->DispatchMouseUp(event->button(), event->modifiers(), pointer_.x(), pointer_.y());
    } else if (event->button() == Qt::LeftButton) {
        const QPointer self(this);
        // Brings target and answer up to date for the point of the release. Its handlers may end
        // the drag or destroy the container, so both are asked before the drop.
        dragTo(event->globalPosition().toPoint());
        if (self && dragObject_) endDrag(true);
    }
}

void UcpContainer::mouseDoubleClickEvent(QMouseEvent* event) {
    // Qt sends a double click in place of the second press. For other buttons it counts as an
    // ordinary press.
    if (event->button() != Qt::LeftButton) return mousePressEvent(event);
    if (!noteMouse(event) || !view_) return;
    // Held like a press, since a release follows.
    pressedButton_ = event->button();
    pressModifiers_ = event->modifiers();
    view_->DispatchMouseDblClick(event->button(), event->modifiers(), pointer_.x(), pointer_.y());
}

void UcpContainer::leaveEvent(QEvent*) {
    isMouseInside_ = false;
    if (view_) view_->DispatchMouseLeave();
}

void UcpContainer::cancelPress() {
    // Reset before the calls, whose handlers may come back here.
    pressedButton_ = Qt::NoButton;
    if (dragObject_)
        endDrag(false);
    else if (view_)
        view_->CancelPress();
}

void UcpContainer::hideEvent(QHideEvent*) {
    // A hidden widget gets no paint, so the flag would stay set and block the requests after the
    // next show.
    isPaintAwaited_ = false;
    cancelPress();
}

bool UcpContainer::event(QEvent* event) {
    if (event->type() == QEvent::WindowBlocked) cancelPress();  // by a dialog
    return QWidget::event(event);
}

bool UcpContainer::eventFilter(QObject*, QEvent* event) {
    switch (event->type()) {
        case QEvent::ShowToParent:
        // The length of each bar depends on whether the other is shown.
        case QEvent::HideToParent: placeScrollBars(); break;
        case QEvent::Enter: leaveEvent(event); break;  // Qt sends none when the mouse enters a child
        // Over a bar the wheel works as it does over the items; true keeps the bar from handling
        // it as well.
        case QEvent::Wheel: wheelEvent(static_cast<QWheelEvent*>(event)); return true;
        default: break;
    }
    return false;
}

void UcpContainer::wheelEvent(QWheelEvent* event) {
    const QPoint delta = event->angleDelta();
    const bool isSideways = std::abs(delta.x()) > std::abs(delta.y());
    // An upright turn moves the items sideways if they can't move up and down. VerticalScrollBar()
    // also brings the layout up to date, on which both bars depend.
    SkinScrollBar* bar = isSideways || !canScroll(VerticalScrollBar()) ? horizontalScrollBar_ : verticalScrollBar_;
    // Ignored, the event goes on to the parent, which may scroll instead.
    if (!view_ || !canScroll(bar)) return event->ignore();
    event->accept();

    constexpr int notch = 120;
    const int turned = isSideways ? delta.x() : delta.y();
    const int stepSize = view_->WheelStepSize();
    // A negative step size is a number of lines for each notch, 0 takes the system's number, and a
    // positive one is in pixels and used further down.
    const int steps = stepSize < 0 ? -stepSize : QApplication::wheelScrollLines();
    // Whole notches go line by line, so lines of different heights each count as one. A turn of
    // −240 with 3 lines a notch makes 6 steps forward.
    if (stepSize <= 0 && turned % notch == 0) {
        for (int step = 0; step < steps * std::abs(turned / notch); ++step) scrollStep(bar, turned < 0);
        return;
    }
    // A touchpad turns by parts of a notch, and moves the items evenly.
    int& rest = isSideways ? wheelRest_.rx() : wheelRest_.ry();
    // Kept in pixels times 120, so that small turns add up. With a step size of 40, a turn of −50
    // gives 2000: 16 pixels and a rest of 80. The next one gives 2080: 17 pixels and a rest of 40.
    rest -= turned * (stepSize > 0 ? stepSize : steps * lineSize(bar));
    const int distance = rest / notch;
    rest %= notch;
    bar->SetPosition(bar->Position() + distance);
}

int UcpContainer::scrollIncrement(const SkinScrollBar* bar, bool forward, int position) const {
    // Needs a view, which the callers have checked. Steps back are negative.
    return bar == verticalScrollBar_ ? view_->GetScrollIncrementSizeY(forward, position)
                                     : view_->GetScrollIncrementSizeX(forward, position);
}

/// Of the line at the scroll bar's position.
int UcpContainer::lineSize(const SkinScrollBar* bar) const {
    // Goes to the end of the line and measures back from there, so that a line partly scrolled
    // away counts in full. If it covers 100 to 140 and the position is 110, the end is 140 and the
    // size 40, not 30.
    const int end = bar->Position() + scrollIncrement(bar, true, bar->Position());
    return -scrollIncrement(bar, false, end);
}

void UcpContainer::scrollStep(SkinScrollBar* bar, bool forward) {
    if (view_) bar->SetPosition(bar->Position() + scrollIncrement(bar, forward, bar->Position()));
}

// Keyboard.

void UcpContainer::focusInEvent(QFocusEvent* event) {
    Invalidate();  // its border shows the focus
    const QPointer self(this);
    if (view_ && !view_->FocusedPart()) view_->SetFocused(view_);
    // Coming back from a popup menu is no entering, just as focusOutEvent counts its opening as no
    // leaving.
    if (self && event->reason() != Qt::PopupFocusReason) raiseEvent(OnEnter, this);
}

void UcpContainer::focusOutEvent(QFocusEvent* event) {
    Invalidate();
    const QPointer self(this);
    if (itemView_) itemView_->DoHideHint();
    // The focus will return after the popup, so only the press ends, whose release the popup would
    // get.
    if (event->reason() == Qt::PopupFocusReason) return cancelPress();
    if (view_) view_->DispatchKillFocus();
    if (self) raiseEvent(OnExit, this);
}

void UcpContainer::keyPressEvent(QKeyEvent* event) {
    modifiers_ = event->modifiers();
    if (dragObject_) {
        // During a drag Escape gives it up, and other keys do nothing.
        if (event->key() == Qt::Key_Escape) endDrag(false);
        return;
    }
    const auto key = static_cast<Qt::Key>(event->key());
    const bool isCharacter = !event->text().isEmpty();
    const QPointer self(this);
    bool handled = false;
    // The key passes the view, OnKeyDown, the view's key press and OnKeyPress in turn, and stops
    // at the first that handles it. The last two get only keys that produce text.
    if (view_) view_->DispatchKeyDown(key, handled);
    if (self && !handled) raiseEvent(OnKeyDown, this, key, handled);
    if (self && !handled && isCharacter && view_) view_->DispatchKeyPress(key, handled);
    if (self && !handled && isCharacter) raiseEvent(OnKeyPress, this, key, handled);
    // If the container is gone the key counts as handled, so that it doesn't go on to the parent.
    event->setAccepted(handled || !self);
}

void UcpContainer::keyReleaseEvent(QKeyEvent* event) {
    modifiers_ = event->modifiers();
    // A key held down repeats its release too; only the real one is passed on.
    if (event->isAutoRepeat()) return;
    const auto key = static_cast<Qt::Key>(event->key());
    const QPointer self(this);
    bool handled = false;
    if (view_) view_->DispatchKeyUp(key, handled);
    if (self && !handled) raiseEvent(OnKeyUp, this, key, handled);
    event->setAccepted(handled || !self);
}

// Context menu.

void UcpContainer::contextMenuEvent(QContextMenuEvent* event) {
    // The view opens it for the mouse.
    if (event->reason() != QContextMenuEvent::Mouse) ShowContextMenu(event->pos());
}

QMenu* UcpContainer::PopupMenu() const { return popupMenu_; }

void UcpContainer::SetPopupMenu(QMenu* menu) { popupMenu_ = menu; }

void UcpContainer::ShowContextMenu(const QPoint& point) {
    const QPointer self(this);
    bool handled = false;
    // The handler comes first and can keep the menu from opening, or show one of its own.
    raiseEvent(OnContextPopup, this, point, handled);
    if (!self || handled || !popupMenu_) return;
    // The menu takes the mouse, so the release of a press that is still on wouldn't arrive.
    cancelPress();
    if (itemView_) itemView_->DoHideHint();
    popupMenu_->popup(mapToGlobal(point));
}

// Dragging.

void UcpContainer::BeginDrag() {
    if (dragObject_) return;
    // Must come before the drag object is made, or it would end the new drag instead of the press.
    cancelPress();
    dragObject_ = std::make_unique<UcpDragControlObject>(this);
    // Has to be restored exactly once, by endDrag or by the destructor.
    QApplication::setOverrideCursor(Qt::ForbiddenCursor);
    const QPointer self(this);
    raiseEvent(OnStartDrag, this, dragObject_.get());
    // Each of these calls may end the drag or destroy the container, so both are asked again
    // before the next.
    if (self && dragObject_ && view_) view_->OnStartDrag(dragObject_.get());
    if (self && dragObject_ && itemView_) itemView_->OnStartDrag(dragObject_.get());
    // Finds the first target at once, without waiting for the mouse to move.
    if (self && dragObject_) dragTo(mapToGlobal(pointer_));
}

void UcpContainer::dragTo(const QPoint& globalPoint) {
    const QPointer self(this);
    const QPointer target = containerAt(globalPoint);
    if (target != dragTarget_) {
        // On a change the old target hears the leaving before the new one hears the entering, and
        // a move follows in either case. dragTarget_ is already the new one by then.
        if (const QPointer left = std::exchange(dragTarget_, target))
            left->dragOver(this, globalPoint, UcpDragState::dsDragLeave);
        if (self && dragObject_ && target) target->dragOver(this, globalPoint, UcpDragState::dsDragEnter);
    }
    const bool accepted =
        self && dragObject_ && target && target->dragOver(this, globalPoint, UcpDragState::dsDragMove);
    if (!self || !dragObject_) return;
    // Replaces the cursor that BeginDrag set and adds none, so one restore is still enough.
    QApplication::changeOverrideCursor(dragObject_->GetDragCursor(accepted, pointer_.x(), pointer_.y()));
    if (view_) view_->moveDragWindow(globalPoint);
}

bool UcpContainer::dragOver(UcpContainer* source, const QPoint& globalPoint, UcpDragState state) {
    const QPoint point = mapFromGlobal(globalPoint);
    const QPointer self(this);
    // With a handler the answer starts as yes, without one as no; the view and the item view then
    // get it in turn.
    bool accept = static_cast<bool>(OnDragOver);
    raiseEvent(OnDragOver, this, source, point.x(), point.y(), state, accept);
    if (self && view_) view_->OnDragOver(source, point.x(), point.y(), state, accept);
    if (self && itemView_) itemView_->OnDragOver(source, point.x(), point.y(), state, accept);
    // A target destroyed by its own handlers takes nothing.
    return self && accept;
}

void UcpContainer::endDrag(bool drop) {
    // Emptied first, so that a cancelPress from one of the handlers below doesn't end the drag
    // twice.
    const bool accepted = std::exchange(dragObject_, nullptr)->Accepted();
    QApplication::restoreOverrideCursor();
    if (view_) view_->HideDragInfo();
    const QPoint globalPoint = mapToGlobal(pointer_);
    QPointer target = std::exchange(dragTarget_, nullptr);
    const QPointer self(this);
    // A drag given up or refused ends for the target with a leaving, and the source is then told
    // of no target.
    if (!drop || !accepted) {
        if (target) target->dragOver(this, globalPoint, UcpDragState::dsDragLeave);
        target = nullptr;
    }
    // In the target's coordinates after a drop, otherwise in those of the source.
    const QPoint point = target ? target->mapFromGlobal(globalPoint) : pointer_;
    // The target takes the items before the source hears of the end. Both may be the same
    // container, and either may be destroyed on the way.
    if (target) raiseEvent(target->OnDragDrop, target, this, point.x(), point.y());
    if (self && target && target->view_) target->view_->OnDragDrop(this, point.x(), point.y());
    if (self && target && target->itemView_) target->itemView_->OnDragDrop(this, point.x(), point.y());
    if (self) raiseEvent(OnEndDrag, this, target, point.x(), point.y());
    if (self && view_) view_->OnEndDrag(target, point.x(), point.y());
    if (self && itemView_) itemView_->OnEndDrag(target, point.x(), point.y());
}

// Notices on their way between view and collection.

void UcpContainer::OnViewIdle() {
    // The collection's handlers may destroy the container before the item view is told.
    const QPointer self(this);
    if (collection_) collection_->OnViewIdle(this);
    if (self && itemView_) itemView_->OnViewIdle();
}

void UcpContainer::OnViewIdleReset() {
    const QPointer self(this);
    if (collection_) collection_->OnViewIdleReset(this);
    if (self && itemView_) itemView_->OnViewIdleReset();
}

void UcpContainer::OnCollectionBeginUpdate() {
    // Without a view the collection's notices end here; a view set later gets the container
    // through SetContainer.
    if (view_) view_->OnCollectionBeginUpdate();
}

void UcpContainer::OnCollectionEndUpdate() {
    if (view_) view_->OnCollectionEndUpdate();
}

void UcpContainer::OnCollectionChange(const UcpEventDescription* description) {
    if (view_) view_->OnCollectionChange(description);
}

}  // namespace folioport::itemview
