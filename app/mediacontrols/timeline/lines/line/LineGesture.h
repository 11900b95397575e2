#pragma once

#include <QPoint>
#include <Qt>

namespace folioport::mediacontrols {

class TDorvLine3;
class TDorvSelection3;

/// What the mouse does to the selections of one line: it trims them, or they have the gesture themselves. Moving whole
/// selections is the container's work.
class LineGesture {
public:
    explicit LineGesture(TDorvLine3& line) : line_(line) {}

    enum Hit { onHead = 2, onNothing = 1000, onBody = 1001, onStart = 1002, onEnd = 1003, onHandle = 1004 };
    /// The values of the line's MouseState.
    enum State { idle, selectionDeleted, bodyPressed, trimsStart, trimsEnd, selectionWorks, rightPressed };

    Hit hitTest(const QPoint& point, TDorvSelection3* selection) const;
    /// Edges and handles win over bodies, and the selected selection over the others. `index` is −1 for none.
    Hit fullHitTest(const QPoint& point, int& index) const;

    int press(Qt::MouseButton button, Qt::KeyboardModifiers modifiers, const QPoint& point);
    int move(Qt::KeyboardModifiers modifiers, const QPoint& point, bool& accept);
    int release(Qt::MouseButton button, Qt::KeyboardModifiers modifiers, const QPoint& point);
    void cancel();

    TDorvSelection3* pressed() const { return pressed_; }
    void selectionGone(const TDorvSelection3* selection);

private:
    QPoint inTrack(const QPoint& point) const;
    int hover(Qt::KeyboardModifiers modifiers, const QPoint& point, bool& accept);
    void trim(int x);
    void finishTrim(TDorvSelection3* selection, bool isStart) const;

    TDorvLine3& line_;
    TDorvSelection3* pressed_ = nullptr;
};

}  // namespace folioport::mediacontrols
