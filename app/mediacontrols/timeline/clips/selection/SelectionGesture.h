#pragma once

#include <QPoint>
#include <Qt>

namespace folioport::mediacontrols {

class TDorvSelection3;

/// What the mouse does inside a selection: it drags fades, and edits the envelopes. Points are those of the track area.
class SelectionGesture {
public:
    explicit SelectionGesture(TDorvSelection3& selection) : selection_(selection) {}

    enum Hit { onNothing = 1000, onBody = 2000, onFadeIn, onFadeOut, onEnvelopePoint, onEnvelopeLine };
    enum State { changedByLine = -1, idle, dragsFadeIn, dragsFadeOut, dragsPoint, dragsSegment, rightPressed };

    /// `envelope` gets the index of the envelope that is hit.
    Hit hitTest(const QPoint& point, int& envelope) const;

    int press(Qt::MouseButton button, Qt::KeyboardModifiers modifiers, const QPoint& point);
    void move(const QPoint& point);
    void release();
    bool doubleClick(const QPoint& point);

private:
    void hover(const QPoint& point);
    void pressEnvelope(Qt::KeyboardModifiers modifiers, const QPoint& point);
    void showCursor(Qt::CursorShape shape) const;

    TDorvSelection3& selection_;
    // What CursorAccept was answered for.
    QPoint hovered_;
    Hit hoveredHit_ = onNothing;
};

}  // namespace folioport::mediacontrols
