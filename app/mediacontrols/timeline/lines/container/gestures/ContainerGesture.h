#pragma once

#include <QPainter>
#include <QPoint>
#include <QTimer>
#include <memory>
#include <optional>

#include "app/mediacontrols/timeline/items/TDorvTimeLineParam3.h"
#include "app/mediacontrols/timeline/items/callHandler.h"

namespace folioport::mediacontrols {

class ContainerDrag;
class TDorvLineContainer3;

/// What the mouse does to a container, from a press to its release. Whatever happens in between, the gesture ends: with
/// the release, when its object is gone, or when the release can't come any more.
class ContainerGesture {
public:
    explicit ContainerGesture(TDorvLineContainer3& container);

    enum State {
        idle = 0,
        itemPressed = 1,
        lineWorks = 2,
        buttonPressed = 3,
        selectionPressed = 4,
        resizesItem = 5,
        resizesHead = 6,
        rightPressed = 7,
        isRefused = 8,
        dragsItem = 1000,
        dragsSelection = 1001,
    };
    State state() const { return state_; }

    void press(Qt::MouseButton button, Qt::KeyboardModifiers modifiers, const QPoint& point);
    void move(Qt::MouseButtons buttons, Qt::KeyboardModifiers modifiers, const QPoint& point);
    void release(Qt::MouseButton button, Qt::KeyboardModifiers modifiers, const QPoint& point);
    void doubleClick(const QPoint& point);
    /// Ends the gesture without doing anything more.
    void cancel();
    /// The item is deleted.
    void forget(const TDorvDrawItem3* item);
    /// What was under the pointer may be elsewhere.
    void forgetHover() { hovered_.reset(); }
    /// The container is deleted.
    void detach();

    /// Of the last mouse event; without a gesture, of the keyboard.
    bool isAltDown() const;
    /// What is dragged, over all lines.
    void draw(QPainter& painter) const;

private:
    /// False when the container is gone.
    template <class... Arguments>
    bool raise(const TimelineEvents::Event<Arguments...>& event, std::type_identity_t<Arguments>... arguments) const {
        callHandler(event, param_.Sender, static_cast<Arguments>(arguments)...);
        return !isDetached_;
    }
    bool hover(Qt::KeyboardModifiers modifiers, const QPoint& point);
    void ask(TDorvBaseLine3* item, TDorvTLTryChangeCursor type, Qt::CursorShape cursor);
    TDorvDrawItem3* pick(Qt::MouseButton button, Qt::KeyboardModifiers modifiers, const QPoint& point);
    TDorvDrawItem3* pressTrack(Qt::MouseButton button, Qt::KeyboardModifiers modifiers, const QPoint& point);
    void beginDrag(std::shared_ptr<ContainerDrag> drag, State state, const QPoint& from);
    void resizeItem(int y);
    void workLine(Qt::KeyboardModifiers modifiers, const QPoint& point);
    void markWorkOfLine() const;
    void scrollOn();
    /// Back to rest. Answers what was dragged.
    std::shared_ptr<ContainerDrag> reset();

    TDorvLineContainer3& container_;
    TDorvTimeLineParam3& param_;
    State state_ = idle;
    Qt::MouseButton button_ = Qt::NoButton;
    Qt::KeyboardModifiers modifiers_;
    QPoint point_;
    std::optional<QPoint> hovered_;  // where OnTryChangeCursor was asked last
    bool isAccepted_ = true;         // its answer
    TDorvDrawItem3* hoveredObject_ = nullptr;
    TDorvBaseLine3* item_ = nullptr;        // pressed
    TDorvSelection3* selection_ = nullptr;  // pressed, and can be dragged
    std::shared_ptr<ContainerDrag> drag_;
    bool hasResized_ = false;
    bool isPressing_ = false;
    bool isDetached_ = false;
    QTimer scrollTimer_;
};

}  // namespace folioport::mediacontrols
