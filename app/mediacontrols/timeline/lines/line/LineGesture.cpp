/*
 * Decides which part of which selection on a line the mouse touches, and runs the gesture from
 * there. Without a press, move only hovers: it sets the cursor and stores in CursorAccept whether
 * the handler agrees, which the next press relies on. press picks the selection and sets the
 * line's MouseState; move then trims an edge or passes the mouse on to the selection, and release
 * or cancel returns to idle. Handlers may delete the selection at any of these steps;
 * selectionGone then clears pressed_, so it has to be compared again after calls that can run
 * them.
 */
#include "app/mediacontrols/timeline/lines/line/LineGesture.h"

#include <algorithm>
#include <limits>
#include <utility>
#include <vector>

#include "app/mediacontrols/timeline/clips/selection/TDorvSelection3.h"
#include "app/mediacontrols/timeline/items/callHandler.h"
#include "app/mediacontrols/timeline/lines/line/LinePlacement.h"
#include "app/mediacontrols/timeline/lines/line/TDorvLine3.h"

namespace folioport::mediacontrols {

namespace {
// In pixels. A selection drawn from 100 with a width of 50 has its start grip at 100 to 102 inside
// and 95 to 99 outside, and its end grip at 148 to 149 inside and 150 to 155 outside.
constexpr int gripInside = 3, gripOutside = 6;
}

// From the container's coordinates to those of the selections' DrawRects, which begin behind the
// head and at the top of the line.
QPoint LineGesture::inTrack(const QPoint& point) const {
    return point - QPoint(line_.Param->HeadWidth, line_.DrawRect().y());
}

LineGesture::Hit LineGesture::hitTest(const QPoint& point, TDorvSelection3* selection) const {
    if (point.x() < line_.Param->HeadWidth) return onHead;
    if (!selection) return onNothing;
    const QPoint inside = inTrack(point);
    const int hit = selection->HitTest(inside), x = inside.x();
    // The order of the tests is the priority: envelope, edges, fade handles, body. The edges look
    // at x alone; only the body also needs the point to be within the height.
    if (hit == TDorvSelection3::Hit::onEnvelopePoint || hit == TDorvSelection3::Hit::onEnvelopeLine) return onHandle;

    const QRect rect = selection->DrawRect();
    const int left = rect.x(), right = left + rect.width();
    // The grip outside an edge gives way to whatever lies beyond it.
    const auto isFree = [&](bool isLeft) {
        using Limits = std::numeric_limits<double>;
        double nearest = isLeft ? Limits::lowest() : Limits::max();
        const std::vector<TimeSpan>& spans = line_.times();
        for (std::size_t i = 0, own = static_cast<std::size_t>(selection->Index()); i < spans.size(); ++i)
            if (i != own) nearest = isLeft ? std::max(nearest, spans[i].end) : std::min(nearest, spans[i].start);
        const int edge = line_.Param->Parent->posToPixel(nearest);
        return isLeft ? edge < x : edge > x;
    };
    if (x > left - gripOutside && x < left) return isFree(true) ? onStart : onNothing;
    // Tested before the end, so on a selection 4 pixels wide the first 3 belong to the start and
    // the last one to the end.
    if (x >= left && x < left + gripInside) return onStart;
    if (x > right - gripInside && x < right) return onEnd;
    if (x >= right && x < right + gripOutside) return isFree(false) ? onEnd : onNothing;
    if (hit == TDorvSelection3::Hit::onFadeIn || hit == TDorvSelection3::Hit::onFadeOut) return onHandle;
    return rect.contains(inside) ? onBody : onNothing;
}

LineGesture::Hit LineGesture::fullHitTest(const QPoint& point, int& index) const {
    index = -1;
    // The selected selection has precedence only while its line is selected too.
    TDorvSelection3* selected = line_.Selected() ? line_.SelectSelection() : nullptr;
    if (selected && !selected->Visible()) selected = nullptr;
    const auto answer = [&](Hit hit, const TDorvSelection3* selection) {
        index = selection->Index();
        // The caller needn't know handles: it gets the body, and the selection finds its own
        // handle when the mouse is passed on.
        return hit == onHandle ? onBody : hit;
    };
    const Hit first = hitTest(point, selected);
    // Relies on the numbers in Hit: what is greater than onBody is an edge or a handle. A mere
    // body has to wait, as a neighbour's edge may lie at the same point.
    if (selected && first > onBody) return answer(first, selected);
    const int x = inTrack(point).x();
    if (x < 0) return first;
    TDorvSelection3* body = first == onBody ? selected : nullptr;
    // Widened by the outer grip, since an edge can be caught from outside its selection.
    for (TDorvSelection3* selection : line_.selectionsBetween(x - gripOutside, x + gripOutside)) {
        if (selection == selected || !selection->Enabled() || !selection->Visible()) continue;
        const Hit hit = hitTest(point, selection);
        if (hit > onBody) return answer(hit, selection);
        if (hit == onBody && !body) body = selection;
    }
    return body ? answer(onBody, body) : onNothing;
}

int LineGesture::press(Qt::MouseButton button, Qt::KeyboardModifiers modifiers, const QPoint& point) {
    if (!line_.Visible()) return -1;
    KeepDeleted keepDeleted;
    int index = -1;
    const Hit hit = fullHitTest(point, index);
    TDorvSelection3* selection = line_.GetSelection(index);
    if (!selection) return -1;
    pressed_ = selection;
    line_.MouseState = button == Qt::RightButton ? rightPressed : bodyPressed;
    if (hit == onBody) {
        const QPoint inside = inTrack(point);
        const int state = selection->MouseDown(button, modifiers, inside.x(), inside.y());
        // The selection was deleted in MouseDown. selectionGone has already set the state.
        if (pressed_ != selection) return -1;
        if (state > 0) line_.MouseState = selectionWorks;
    } else if (button != Qt::RightButton && line_.CursorAccept) {
        line_.MouseState = hit == onStart ? trimsStart : trimsEnd;
        // A release without a move finishes the trim from these values. Without this, it could
        // take over those of an earlier drag.
        line_.Param->MoveStart = selection->StartPos();
        line_.Param->MoveEnd = selection->EndPos();
        selection->BeginExternChange(hit == onEnd);
        if (pressed_ != selection) return -1;
    }
    // A refused or disabled line ends the gesture at once, yet the caller still learns which
    // selection was hit.
    if (!line_.CursorAccept || !line_.Enabled()) cancel();
    return selection->Index();
}

int LineGesture::move(Qt::KeyboardModifiers modifiers, const QPoint& point, bool& accept) {
    if (!line_.Visible() || !line_.Enabled()) return -1;
    KeepDeleted keepDeleted;
    if (line_.MouseState == idle) return hover(modifiers, point, accept);
    // After a deletion the state isn't idle, so the rest of the gesture does nothing instead of
    // hovering.
    if (!pressed_) return -1;
    const QPoint inside = inTrack(point);
    if (line_.MouseState == trimsStart || line_.MouseState == trimsEnd)
        trim(inside.x());
    else if (line_.MouseState == selectionWorks)
        pressed_->MouseMove(modifiers, inside.x(), inside.y(), accept);
    return pressed_ ? pressed_->Index() : -1;
}

int LineGesture::hover(Qt::KeyboardModifiers modifiers, const QPoint& point, bool& accept) {
    int index = -1;
    const Hit hit = fullHitTest(point, index);
    TDorvSelection3* selection = line_.GetSelection(index);
    QWidget* owner = line_.Param->Owner;
    if (!selection) {
        if (owner) owner->unsetCursor();
        return -1;
    }
    if (hit == onBody) {
        const QPoint inside = inTrack(point);
        selection->MouseMove(modifiers, inside.x(), inside.y(), accept);
    } else {
        const TDorvTLTryChangeCursor type = hit == onStart ? tccSelectionStart : tccSelectionEnd;
        callHandler(line_.Param->Events->OnTryChangeCursor, line_.Param->Sender, selection, type, accept);
        // Owner is read anew because the handler has run since the first reading.
        if (accept && line_.Param->Owner) line_.Param->Owner->setCursor(Qt::SizeHorCursor);
    }
    line_.CursorAccept = accept;
    return selection->IsDeleted ? -1 : selection->Index();
}

void LineGesture::trim(int x) {
    TDorvTimeLineParam3& param = *line_.Param;
    // A local copy, as handlers may clear pressed_ on the way.
    TDorvSelection3* selection = pressed_;
    const bool isStart = line_.MouseState == trimsStart;
    const LinePlacement placement(line_);
    const double least = LinePlacement::leastLength(*selection);
    double edge = param.Parent->pixelToPos(x);
    double other = isStart ? selection->EndPos() : selection->StartPos();
    placement.CorrectSuperPos(edge, other, selection, isStart ? LinePlacement::moveStart : LinePlacement::moveEnd,
                              selection->MoveSnapClass, true);
    // The dragged edge stops at the least length. With the end at 40 and a least length of 7, a
    // start dragged to 38 stays at 33.
    param.MoveStart = isStart ? std::min(edge, other - least) : other;
    param.MoveEnd = isStart ? other : std::max(edge, other + least);
    // In this mode the selection keeps its span until the release, and only the handler hears of
    // the new one. Otherwise the selection follows the mouse at once.
    if (param.DrawMoveRectIfSelectChange) {
        double fadeIn = selection->FadeIn(), fadeOut = selection->FadeOut();
        callHandler(param.Events->OnSelectionChanging, param.Sender, isStart ? selStart : selEnd, &line_, selection,
                    param.MoveStart, param.MoveEnd, fadeIn, fadeOut);
    } else if (isStart) {
        selection->SetStartPos(param.MoveStart);
    } else {
        selection->SetEndPos(param.MoveEnd);
    }
}

int LineGesture::release(Qt::MouseButton button, Qt::KeyboardModifiers modifiers, const QPoint& point) {
    if (!line_.Visible() || !pressed_) {
        cancel();
        return -1;
    }
    KeepDeleted keepDeleted;
    // Cleared before the calls below, so that a handler finds the line idle and a deletion no
    // longer counts as one during the gesture. The index is read now for the same reason.
    TDorvSelection3* selection = std::exchange(pressed_, nullptr);
    const int state = std::exchange(line_.MouseState, idle), index = selection->Index();
    const QPoint inside = inTrack(point);
    if (state == selectionWorks) selection->MouseUp(button, modifiers, inside.x(), inside.y());
    if (state == trimsStart || state == trimsEnd) finishTrim(selection, state == trimsStart);
    return index;
}

/// The edge lands on a whole unit. Its selection reports the change also when that is where it was.
void LineGesture::finishTrim(TDorvSelection3* selection, bool isStart) const {
    const LinePlacement placement(line_);
    const TDorvTimeLineParam3& param = *line_.Param;
    const bool isLive = !param.DrawMoveRectIfSelectChange;
    if (isStart) {
        // A live trim has already written the edge to the selection; the other mode has it only in
        // the parameters.
        const double start = isLive ? selection->StartPos() : param.MoveStart;
        selection->SetStartPos(placement.wholeEdge(start, *selection, LinePlacement::moveStart), true);
    } else {
        const double end = isLive ? selection->EndPos() : param.MoveEnd;
        selection->SetEndPos(placement.wholeEdge(end, *selection, LinePlacement::moveEnd), true);
    }
    // Closes the BeginExternChange of press.
    if (!selection->IsDeleted) selection->EndExternChange();
}

void LineGesture::cancel() {
    const int state = std::exchange(line_.MouseState, idle);
    TDorvSelection3* selection = std::exchange(pressed_, nullptr);
    if (!selection) return;
    // The selection gets its MouseUp even here, so that it doesn't remain in its own gesture.
    if (state == selectionWorks) selection->MouseUp(Qt::NoButton, {}, 0, 0);
    // The edge isn't rounded: a live trim stays where the mouse left it, and one shown only as a
    // frame is dropped.
    if (state == trimsStart || state == trimsEnd) selection->EndExternChange();
}

void LineGesture::selectionGone(const TDorvSelection3* selection) {
    if (selection != pressed_) return;
    pressed_ = nullptr;
    // Keeps the line from being idle until release or cancel. A right press needs no such mark and
    // keeps its state.
    if (line_.MouseState != rightPressed) line_.MouseState = selectionDeleted;
}

}  // namespace folioport::mediacontrols
