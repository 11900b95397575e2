/*
 * Turns the mouse events of a container into one gesture at a time, kept in state_ with its
 * button, item and selection. press() finds what is hit and picks the state; move() begins or
 * continues a drag, resizes, or passes the work on to the line, and while idle only tracks the
 * hover. release() drops and cancel() ends without a drop, both through reset(). Events raised on
 * the way can delete items or the container, or end the gesture, so isDetached_, IsDeleted and the
 * fields are checked again after such calls.
 */
#include "app/mediacontrols/timeline/lines/container/gestures/ContainerGesture.h"

#include <QApplication>
#include <QToolTip>
#include <algorithm>
#include <utility>

#include "app/mediacontrols/timeline/clips/selection/TDorvSelection3.h"
#include "app/mediacontrols/timeline/lines/container/HitTests.h"
#include "app/mediacontrols/timeline/lines/container/TDorvLineContainer3.h"
#include "app/mediacontrols/timeline/lines/container/drawTimeFrame.h"
#include "app/mediacontrols/timeline/lines/container/gestures/ItemDrag.h"
#include "app/mediacontrols/timeline/lines/container/gestures/SelectionDrag.h"
#include "app/mediacontrols/timeline/lines/line/TDorvLine3.h"
#include "app/mediacontrols/timeline/lines/line/TDorvLineGroup3.h"

namespace folioport::mediacontrols {

ContainerGesture::ContainerGesture(TDorvLineContainer3& container) : container_(container), param_(container.Param()) {
    scrollTimer_.setInterval(50);
    QObject::connect(&scrollTimer_, &QTimer::timeout, [this] { scrollOn(); });
}

void ContainerGesture::press(Qt::MouseButton button, Qt::KeyboardModifiers modifiers, const QPoint& point) {
    if (state_ != idle) {
        if (button != button_) return;
        cancel();  // the release went elsewhere
    }
    KeepDeleted keepDeleted;
    modifiers_ = modifiers;
    point_ = point;
    // A press can come without a move before it, and reset() empties hovered_. Hovering first sets
    // isAccepted_ for this point, on which pick() relies.
    if (hovered_ != point && !hover(modifiers, point)) return;

    isPressing_ = true;
    button_ = button;
    TDorvDrawItem3* object = pick(button, modifiers, point);
    if (isDetached_) return;
    // Pressing something disabled is still reported below, but the gesture ends, so that no move
    // can drag or resize it.
    if (object && !object->Enabled()) cancel();
    if (object && object->Enabled() && state_ != buttonPressed && state_ != resizesItem) object->SetSelected(true);
    if (isDetached_) return;
    if (object && object->IsDeleted) object = nullptr;
    const QPoint outside = container_.mapToParent(point);
    if (!raise(param_.Events->OnMouseDown, button, modifiers, outside.x(), outside.y(), object)) return;
    isPressing_ = false;
    container_.update();
}

TDorvDrawItem3* ContainerGesture::pick(Qt::MouseButton button, Qt::KeyboardModifiers modifiers, const QPoint& point) {
    TDorvLineContainer3::Hit hit{};
    item_ = HitTests(container_).itemAt(point, hit);
    if (!item_) return nullptr;
    switch (hit) {
        case TDorvLineContainer3::onTrack: return pressTrack(button, modifiers, point);
        case TDorvLineContainer3::onGroupButton: {
            TDorvLineGroup3* group = asGroup(item_);
            state_ = buttonPressed;
            if (group->Enabled()) group->ExpandCollapse(!group->Expanded());
            return group->IsDeleted ? nullptr : group;
        }
        // When hover() was refused, the state stays idle and the answer is null: the press neither
        // resizes nor selects.
        case TDorvLineContainer3::onBottomEdge: state_ = isAccepted_ ? resizesItem : idle; break;
        case TDorvLineContainer3::onHeadEdge: state_ = isAccepted_ ? resizesHead : idle; break;
        default:
            if (isAccepted_) state_ = button == Qt::RightButton ? rightPressed : itemPressed;
    }
    return isAccepted_ ? item_ : nullptr;
}

TDorvDrawItem3* ContainerGesture::pressTrack(Qt::MouseButton button, Qt::KeyboardModifiers modifiers,
                                             const QPoint& point) {
    TDorvLine3* line = asLine(item_);
    // Set before the line is called, because an event of the line can delete item_ and forget()
    // doesn't cancel while idle.
    state_ = lineWorks;
    const int index = line->MouseDown(button, modifiers, point.x(), point.y());
    if (isDetached_ || line->IsDeleted) return nullptr;
    TDorvSelection3* selection = line->GetSelection(index);
    if (!selection) return line;
    // An accepted press on the body of a selection becomes a drag of the container with the next
    // move; anything else stays with the line as lineWorks.
    if (line->MouseState == LineGesture::bodyPressed && isAccepted_) {
        state_ = selectionPressed;
        selection_ = selection;
        return selection;
    }
    const QRect rect = selection->DrawRect();
    const int x = point.x() - param_.HeadWidth;
    // A selection that the pointer is beside doesn't count as pressed; its line does. With a
    // HeadWidth of 100, a rectangle at 50 that is 30 wide takes points from 150 to 180, both
    // included.
    const bool isInside = x >= rect.x() && x <= rect.x() + rect.width();
    return isInside ? static_cast<TDorvDrawItem3*>(selection) : line;
}

void ContainerGesture::move(Qt::MouseButtons buttons, Qt::KeyboardModifiers modifiers, const QPoint& point) {
    if (isPressing_) return;
    KeepDeleted keepDeleted;
    if (state_ != idle && !(buttons & button_)) cancel();
    modifiers_ = modifiers;
    if (state_ == idle) {
        if (!hover(modifiers, point)) return;
        const QPoint outside = container_.mapToParent(point);
        raise(param_.Events->OnMouseMove, modifiers, outside.x(), outside.y(), hoveredObject_);
        return;
    }
    if (point == point_) return;
    // For a drag that begins now, this is the pressed point, so begin() sees what was grabbed and
    // moveTo() then gets the distance.
    const QPoint from = std::exchange(point_, point);
    switch (state_) {
        case itemPressed: beginDrag(std::make_shared<ItemDrag>(container_, item_), dragsItem, from); break;
        case selectionPressed:
            beginDrag(std::make_shared<SelectionDrag>(container_, selection_), dragsSelection, from);
            break;
        case dragsItem:
        case dragsSelection: drag_->moveTo(point); break;
        case resizesItem: resizeItem(point.y()); break;
        case resizesHead: container_.SetLineHeadWidth(std::clamp(point.x(), 0, container_.width())); break;
        case lineWorks: workLine(modifiers, point); break;
        default: break;
    }
}

void ContainerGesture::beginDrag(std::shared_ptr<ContainerDrag> drag, State state, const QPoint& from) {
    // Set before begin(), so that an event raised there can already reach the drag through
    // forget() or cancel(); the local pointer keeps it alive meanwhile. If drag_ differs
    // afterwards, the gesture has ended and its state mustn't be set again.
    drag_ = drag;
    if (!drag->begin(from)) {
        if (isDetached_ || drag_ != drag) return;
        // cancel() clears the button, but release() compares with it. Without isRefused, the moves
        // up to the release would count as hovering.
        const Qt::MouseButton button = button_;
        cancel();
        state_ = isRefused;  // until the release
        button_ = button;
        return;
    }
    if (drag_ != drag) return;
    state_ = state;
    container_.setCursor(Qt::ClosedHandCursor);
    scrollTimer_.start();
    drag->moveTo(point_);
}

void ContainerGesture::resizeItem(int y) {
    // Dragging can't make an item lower than this: with a LineHeight of 30 and the item's top at
    // 40, a pointer at 60 gives 30, one at 90 gives 50.
    const int least = asGroup(item_) ? param_.GroupHeight : param_.LineHeight;
    int height = std::max(y - item_->DrawRect().y(), least);
    hasResized_ = true;
    TDorvBaseLine3* item = item_;
    if (!raise(param_.Events->OnLineResizing, item, height) || item != item_) return;
    container_.setItemHeight(item, std::max(height, least));
}

void ContainerGesture::workLine(Qt::KeyboardModifiers modifiers, const QPoint& point) {
    item_->MouseMove(modifiers, point.x(), point.y(), isAccepted_);
    if (isDetached_ || !item_) return;
    markWorkOfLine();
    container_.update();
}

/// The edge that is being moved, across all lines.
void ContainerGesture::markWorkOfLine() const {
    const TDorvLine3* line = asLine(item_);
    const TDorvSelection3* selection = line ? line->pressedSelection() : nullptr;
    if (!selection || !param_.Parent->fullSelBound()) return;
    const ParentQueries& parent = *param_.Parent;
    const bool isLive = !param_.DrawMoveRectIfSelectChange;
    // A trim marks the edge itself, a fade its inner end: in a selection from 10 to 30, a fade-in
    // of 2 is marked at 12 and a fade-out of 3 at 27.
    if (line->MouseState == LineGesture::trimsStart)
        container_.showGuides({parent.posToPixel(isLive ? selection->StartPos() : param_.MoveStart)});
    else if (line->MouseState == LineGesture::trimsEnd)
        container_.showGuides({parent.posToPixel(isLive ? selection->EndPos() : param_.MoveEnd)});
    else if (selection->MouseState == TDorvSelection3::State::dragsFadeIn)
        container_.showGuides({parent.posToPixel(selection->StartPos() + selection->FadeIn())});
    else if (selection->MouseState == TDorvSelection3::State::dragsFadeOut)
        container_.showGuides({parent.posToPixel(selection->EndPos() - selection->FadeOut())});
}

void ContainerGesture::release(Qt::MouseButton button, Qt::KeyboardModifiers modifiers, const QPoint& point) {
    if (state_ != idle && button != button_) return;
    KeepDeleted keepDeleted;
    modifiers_ = modifiers;
    if (container_.isUpdating()) return cancel();

    TDorvBaseLine3* item = item_;
    const bool hasResized = hasResized_;
    const bool isWorkOfLine = state_ == lineWorks || state_ == selectionPressed;
    // The item and flags are copied first because reset() clears them. The state is idle before
    // the drop, so a handler that calls cancel() then changes nothing.
    const auto drag = reset();
    if (drag) {
        // The press on a selection also reached the line through MouseDown(). As the container has
        // dragged it, the line gives up its part and gets no MouseUp().
        if (TDorvLine3* line = asLine(item)) line->cancelGesture();
        drag->drop();
        drag->end();
    } else if (isWorkOfLine) {
        item->MouseUp(button, modifiers, point.x(), point.y());
    }
    param_.MoveStart = param_.MoveEnd = -1;
    if (isDetached_) return;

    const QPoint outside = container_.mapToParent(point);
    if (!raise(param_.Events->OnMouseUp, button, modifiers, outside.x(), outside.y(),
               HitTests(container_).objectAt(point)))
        return;
    if (hasResized && !item->IsDeleted) raise(param_.Events->OnLineResize, item, item->Height());
}

std::shared_ptr<ContainerDrag> ContainerGesture::reset() {
    scrollTimer_.stop();
    state_ = idle;
    button_ = Qt::NoButton;
    item_ = nullptr;
    selection_ = nullptr;
    hasResized_ = false;
    hovered_.reset();
    container_.showGuides({});
    container_.unsetCursor();
    container_.update();
    return std::exchange(drag_, nullptr);
}

void ContainerGesture::cancel() {
    if (state_ == idle) return;
    KeepDeleted keepDeleted;
    TDorvBaseLine3* item = item_;
    const bool hasResized = hasResized_;
    if (const auto drag = reset()) {
        drag->end();
        // cancel() can run from an event that this same drag raised, so the drag mustn't be
        // destroyed here while its method is still on the stack.
        KeepDeleted::release(drag);
    }
    if (TDorvLine3* line = asLine(item); line && !line->IsDeleted) line->cancelGesture();
    param_.MoveStart = param_.MoveEnd = -1;
    // The heights set so far stay after a cancel, so the last one is still reported, as in
    // release().
    if (!isDetached_ && hasResized && !item->IsDeleted) raise(param_.Events->OnLineResize, item, item->Height());
}

void ContainerGesture::doubleClick(const QPoint& point) {
    KeepDeleted keepDeleted;
    cancel();
    TDorvLineContainer3::Hit hit{};
    TDorvBaseLine3* item = HitTests(container_).itemAt(point, hit);
    if (hit == TDorvLineContainer3::onGroupButton) return;
    if (hit == TDorvLineContainer3::onTrack) {
        item->DblClick(point);
        return;
    }
    if (item) item->SetSelected(true);
    if (isDetached_ || (item && item->IsDeleted)) return;
    raise(param_.Events->OnDblClick, item, hit == TDorvLineContainer3::onLineHead ? 1 : 0);
}

/// False when the container is gone.
bool ContainerGesture::hover(Qt::KeyboardModifiers modifiers, const QPoint& point) {
    TDorvLineContainer3::Hit hit{};
    TDorvBaseLine3* item = HitTests(container_).itemAt(point, hit);
    TDorvDrawItem3* object = item;
    hovered_ = point;
    // Holds unless ask() or the line finds otherwise; the next press reads it.
    isAccepted_ = true;
    switch (hit) {
        case TDorvLineContainer3::onHeadEdge: ask(item, tccHeadWidth, Qt::SizeHorCursor); break;
        case TDorvLineContainer3::onBottomEdge:
            ask(item, asGroup(item) ? tccGroupHeight : tccLineHeight, Qt::SizeVerCursor);
            break;
        case TDorvLineContainer3::onTrack: {
            const int index = item->MouseMove(modifiers, point.x(), point.y(), isAccepted_);
            if (!isDetached_ && !item->IsDeleted && index >= 0) object = asLine(item)->GetSelection(index);
            break;
        }
        default: container_.unsetCursor();
    }
    if (isDetached_) return false;
    if (object && object->IsDeleted) object = nullptr;
    if (object && !object->Enabled()) container_.unsetCursor();
    if (object != hoveredObject_) QToolTip::hideText();
    hoveredObject_ = object;
    return true;
}

void ContainerGesture::ask(TDorvBaseLine3* item, TDorvTLTryChangeCursor type, Qt::CursorShape cursor) {
    if (raise(param_.Events->OnTryChangeCursor, item, type, isAccepted_) && isAccepted_) container_.setCursor(cursor);
}

void ContainerGesture::scrollOn() {
    if (QApplication::activePopupWidget()) return cancel();  // it gets the release
    if (!drag_ || container_.isUpdating()) return;
    // The speed follows the line height: 45 gives 4 pixels for each tick of 50 ms. Below 10 the
    // division gives 0, so 1 is the least.
    const int step = std::max(param_.LineHeight / 10, 1);
    const bool isAbove = point_.y() < container_.fixedHeight() && !container_.isFixed(drag_->source());
    const bool isBelow = point_.y() >= container_.height();
    if (!isAbove && !isBelow) return;
    KeepDeleted keepDeleted;
    // The pointer hasn't moved but the lines under it have, so the drag has to see the same point
    // again.
    if (container_.scrollBy(isAbove ? -step : step)) drag_->moveTo(point_);
}

void ContainerGesture::forget(const TDorvDrawItem3* item) {
    forgetHover();
    if (hoveredObject_ == item || (hoveredObject_ && hoveredObject_->OwnerItem == item)) hoveredObject_ = nullptr;
    if (state_ == idle) return;
    const TDorvLine3* line = asLine(item_);
    // Decided before the drag forgets the item, since afterwards it may no longer know that it
    // needed it.
    const bool isLost = item == item_ || item == selection_ || (line && line->pressedSelection() == item) ||
                        (drag_ && drag_->needs(item));
    if (drag_) drag_->forget(item);
    if (isLost) cancel();
}

void ContainerGesture::detach() {
    // This only stops and marks, because reset() would still call into the container that is
    // going. Calls further up the stack see isDetached_ and return.
    isDetached_ = true;
    scrollTimer_.stop();
    if (drag_) drag_->abandon();
}

bool ContainerGesture::isAltDown() const {
    // During a gesture the modifiers last passed in count, not the present state of the keyboard.
    return (state_ == idle ? QGuiApplication::keyboardModifiers() : modifiers_) & Qt::AltModifier;
}

void ContainerGesture::draw(QPainter& painter) const {
    if (drag_) return drag_->draw(painter);
    const TDorvLine3* line = state_ == lineWorks ? asLine(item_) : nullptr;
    const bool isTrimmed =
        line && (line->MouseState == LineGesture::trimsStart || line->MouseState == LineGesture::trimsEnd);
    // A trim is the work of the line and has no ContainerDrag that could draw its frame.
    if (isTrimmed && param_.DrawMoveRectIfSelectChange)
        drawTimeFrame(painter, *line, param_.MoveStart, param_.MoveEnd, param_.Events->OnDragRectDraw);
}

}  // namespace folioport::mediacontrols
