/*
 * Turns mouse events in the track area into edits of one selection. Press, hover and double click
 * look up what lies under the pointer, and a press turns that hit into the selection's MouseState,
 * which later moves and the release act on. The selection writes that state too, when a line
 * drives a trim or the dragged envelope is deleted. Handlers run in between and may delete the
 * selection, so IsDeleted is checked before work goes on.
 */
#include "app/mediacontrols/timeline/clips/selection/SelectionGesture.h"

#include <utility>

#include "app/mediacontrols/timeline/clips/selection/TDorvSelection3.h"

namespace folioport::mediacontrols {

// Envelopes come before the fade handles, and of several envelopes under the pointer the lowest
// index wins. `envelope` is written only for an envelope hit, so callers that read it otherwise
// must preset it.
SelectionGesture::Hit SelectionGesture::hitTest(const QPoint& point, int& envelope) const {
    const QRect visible = selection_.ViewRect();
    if (!selection_.Visible() || !visible.contains(point)) return onNothing;
    for (int index = 0; index < selection_.GetEnvelopeCount(); ++index) {
        const TDorvEnvelope3::Hit hit = selection_.GetEnvelope(index)->HitTest(point - visible.topLeft());
        if (hit == TDorvEnvelope3::onNothing) continue;
        envelope = index;
        return hit == TDorvEnvelope3::onPoint ? onEnvelopePoint : onEnvelopeLine;
    }
    if (selection_.FadeEnabled()) {
        // A handle reaches 6 pixels from the end of its fade towards the middle. With the left
        // edge at 100, the right edge at 300 and fades 20 and 30 pixels wide, fade-in is hit at
        // 120 to 125 and fade-out at 265 to 270. Fade-in wins where the two overlap.
        constexpr int handle = 6;
        const QRect rect = selection_.DrawRect();
        const int fromFadeIn = point.x() - rect.x() - selection_.fadeWidth(selection_.FadeIn());
        if (fromFadeIn >= 0 && fromFadeIn < handle) return onFadeIn;
        const int toFadeOut = rect.x() + rect.width() - selection_.fadeWidth(selection_.FadeOut()) - point.x();
        if (toFadeOut >= 0 && toFadeOut < handle) return onFadeOut;
    }
    return onBody;
}

int SelectionGesture::press(Qt::MouseButton button, Qt::KeyboardModifiers modifiers, const QPoint& point) {
    selection_.MouseState = idle;
    if (!selection_.Enabled()) return idle;
    if (button == Qt::RightButton) return selection_.MouseState = rightPressed;

    KeepDeleted keepDeleted;
    int envelope = -1;
    const Hit hit = hitTest(point, envelope);
    // CursorAccept holds the answer for the last place asked about, so a press elsewhere, or on
    // something else at the same place, has to ask again first.
    if (point != hovered_ || hit != hoveredHit_) hover(point);
    if (selection_.IsDeleted || hit <= onBody) return idle;

    // Hit and State run in the same order from onBody and idle: onFadeOut is 2002, and 2002 − 2000
    // gives 2, dragsFadeOut.
    const int state = hit - onBody;
    if (state >= dragsPoint) selection_.SetActiveEnvelopeIndex(envelope);
    // A refused handle still answers a state above 0, so the selection has the gesture, but
    // MouseState stays idle and nothing is dragged.
    if (!selection_.CursorAccept) return state;
    selection_.MouseState = state;
    if (state == dragsSegment) {
        pressEnvelope(modifiers, point);
    } else if (state != dragsPoint) {
        selection_.announce(selBegin);
        if (!selection_.IsDeleted) selection_.announce(state == dragsFadeIn ? selFadeIn : selFadeOut);
    }
    return selection_.MouseState;
}

void SelectionGesture::pressEnvelope(Qt::KeyboardModifiers modifiers, const QPoint& point) {
    TDorvEnvelope3* envelope = selection_.ActiveEnvelope();
    if (!envelope) return;
    const QPoint visible = point - selection_.ViewRect().topLeft();
    if (modifiers & Qt::ControlModifier && !envelope->isStraight()) {
        selection_.MouseState = dragsPoint;
        envelope->InternalAddPointByCoordinate(visible.x(), visible.y());
    } else {
        envelope->StartMoveLine(visible.x(), visible.y());
    }
}

void SelectionGesture::move(const QPoint& point) {
    KeepDeleted keepDeleted;
    const QRect rect = selection_.DrawRect();
    const QPoint visible = point - selection_.ViewRect().topLeft();
    TDorvEnvelope3* envelope = selection_.ActiveEnvelope();
    switch (selection_.MouseState) {
        case idle: return hover(point);
        case dragsFadeIn: return selection_.SetFadeInFromScr(point.x() - rect.x());
        case dragsFadeOut: return selection_.SetFadeOutFromScr(rect.x() + rect.width() - point.x());
        case dragsPoint:
            if (!envelope || envelope->SetPointValueByCoordinate(envelope->hitPoint(), visible.x(), visible.y()) < 0)
                selection_.MouseState = idle;
            return;
        case dragsSegment:
            if (envelope) envelope->MoveLine(visible.x(), visible.y());
            return;
        default: showCursor(Qt::ArrowCursor);
    }
}

void SelectionGesture::hover(const QPoint& point) {
    struct Look {
        TDorvTLTryChangeCursor question;
        Qt::CursorShape cursor;
    };
    constexpr Look looks[] = {
        {tccSelection, Qt::OpenHandCursor},    {tccFadeIn, Qt::SizeHorCursor},       {tccFadeOut, Qt::SizeHorCursor},
        {tccEnvelopePoint, Qt::SizeAllCursor}, {tccEnvelopeLine, Qt::SizeVerCursor},
    };
    int envelope = -1;
    hovered_ = point;
    hoveredHit_ = hitTest(point, envelope);
    if (hoveredHit_ == onNothing) return showCursor(Qt::ArrowCursor);

    const Look& look = looks[hoveredHit_ - onBody];
    bool accept = true;
    if (selection_.Param) {
        void* sender = &selection_;
        if (envelope >= 0) sender = selection_.GetEnvelope(envelope);
        callHandler(selection_.Param->Events->OnTryChangeCursor, selection_.Param->Sender, sender, look.question,
                    accept);
    }
    if (selection_.IsDeleted) return;
    selection_.CursorAccept = accept;
    if (accept)
        showCursor(look.cursor);
    else if (hoveredHit_ == onBody)
        showCursor(Qt::ArrowCursor);
}

void SelectionGesture::release() {
    KeepDeleted keepDeleted;
    const int state = std::exchange(selection_.MouseState, idle);
    if (state == dragsPoint || state == dragsSegment) {
        if (TDorvEnvelope3* envelope = selection_.ActiveEnvelope()) envelope->SendMouseEvent();
    } else if (state == dragsFadeIn || state == dragsFadeOut) {
        // MouseState is idle by now, so a SetPos during the announcement resets change_. The saved
        // kind is put back so that report still tells of the dragged fade.
        const TDorvTLSelChanging change = selection_.change_;
        selection_.announce(selFinish);
        selection_.change_ = change;
    }
    if (!selection_.IsDeleted) selection_.report();
}

bool SelectionGesture::doubleClick(const QPoint& point) {
    selection_.MouseState = idle;
    if (!selection_.DrawRect().contains(point)) return false;
    int index = -1;
    // CursorAccept is the answer from an earlier hover or press here; the question isn't asked
    // anew.
    if (hitTest(point, index) != onEnvelopeLine || !selection_.CursorAccept)
        return selection_.TDorvDrawItem3::DblClick(point);
    const QPoint visible = point - selection_.ViewRect().topLeft();
    selection_.GetEnvelope(index)->InternalAddPointByCoordinate(visible.x(), visible.y());
    return true;
}

void SelectionGesture::showCursor(Qt::CursorShape shape) const {
    QWidget* owner = selection_.Param ? selection_.Param->Owner : nullptr;
    if (owner && owner->cursor().shape() != shape) owner->setCursor(shape);
}

}  // namespace folioport::mediacontrols
