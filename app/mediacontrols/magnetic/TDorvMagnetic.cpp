/*
 * Watches a window's events and snaps it once it has rested. Each move or resize restarts a timer
 * and, while the window is free, passes its place to the manager, which carries along the windows
 * stuck to it. When the timer runs out, rested() compares the place with rect_, the last resting
 * place, lets the manager correct it and has the stuck pairs found anew. Windows carried by a
 * leader skip the snapping.
 */
#include "app/mediacontrols/magnetic/TDorvMagnetic.h"

#include <QEvent>
#include <QGuiApplication>
#include <utility>

namespace folioport::mediacontrols {

TDorvMagnetic::TDorvMagnetic(QObject* owner) : QObject(owner) {
    rest_.setSingleShot(true);
    rest_.setInterval(150);
    connect(&rest_, &QTimer::timeout, this, [this] { rested(); });
    // Without window_ no events are watched and isShown() stays false, so the rest of the class
    // does nothing.
    if (!owner || !owner->isWidgetType() || QGuiApplication::platformName().startsWith("wayland")) return;
    window_ = static_cast<QWidget*>(owner);
    window_->installEventFilter(this);
}

TDorvMagnetic::~TDorvMagnetic() {
    if (manager_) manager_->RemoveMagnetic(this);
}

void TDorvMagnetic::SetMagneticManager(TDorvMagneticManager* manager) {
    // Leaves the old manager first, so that it keeps no pointer to this object.
    if (manager_) manager_->RemoveMagnetic(this);
    manager_ = manager;
    if (!manager) return;
    rect_ = isShown() ? window_->frameGeometry() : QRect();
    manager->AddMagnetic(this);
    manager->ExitSizeMove(this);
}

void TDorvMagnetic::SetEnabled(bool isEnabled) {
    isEnabled_ = isEnabled;
    if (manager_) manager_->ExitSizeMove(this);
}

bool TDorvMagnetic::isShown() const {
    return window_ && window_->isWindow() && window_->isVisible() && !window_->isMinimized();
}

bool TDorvMagnetic::isFree() const {
    return isShown() && !(window_->windowState() & (Qt::WindowMaximized | Qt::WindowFullScreen));
}

bool TDorvMagnetic::eventFilter(QObject*, QEvent* event) {
    if (!manager_) return false;
    switch (event->type()) {
        case QEvent::Move:
        case QEvent::Resize: moved(); break;
        // The desktop chooses the place then, not the user.
        case QEvent::Show:
        case QEvent::Hide:
        case QEvent::WindowStateChange:
            // With a null rect_ the next rest only records the place and snaps nothing.
            rect_ = {};
            rest_.start();
            manager_->ExitSizeMove(this);
            break;
        default: break;
    }
    return false;
}

void TDorvMagnetic::moved() {
    rest_.start();
    // A carried window doesn't report its moves, as its leader already does that for the group.
    if (!isCarried_ && isFree()) manager_->Move(this, window_->frameGeometry());
}

void TDorvMagnetic::rested() {
    if (!manager_ || !isShown()) return;
    const QRect rect = window_->frameGeometry();
    const QPointer<TDorvMagnetic> self = this;
    // The exchange stands first so that the flag is cleared whatever the other conditions say.
    if (!std::exchange(isCarried_, false) && !rect_.isNull() && isFree() && rect != rect_)
        snap(rect);
    else
        rect_ = rect;
    if (self && manager_) manager_->ExitSizeMove(this);
}

void TDorvMagnetic::snap(const QRect& wanted) {
    QRect rect = wanted;
    const bool isMove = wanted.size() == rect_.size();
    const bool snaps = isMove ? manager_->PositionChanging(this, rect) : manager_->SizeChanging(this, rect);
    // A desktop that puts the window back has the last word.
    const bool wasRefused = wanted == refused_ && !sincePlaced_.hasExpired(500);
    if (!snaps || wasRefused || !allowsSize(rect.size())) rect = wanted;
    const QPointer<TDorvMagnetic> self = this;
    // Must come before rect_ changes, because the manager measures the way from the old rect_.
    manager_->Move(this, rect, true);
    if (!self) return;
    rect_ = rect;
    if (rect == wanted) return;
    refused_ = wanted;
    sincePlaced_.start();
    place(rect);
}

void TDorvMagnetic::carry(const QRect& rect) {
    isCarried_ = true;
    rest_.start();
    place(rect);
}

// What the window tells of this move is no news.
void TDorvMagnetic::place(const QRect& rect) {
    // Moving sends events at once, and a listener may delete this object or the window.
    const QPointer<TDorvMagnetic> self = this;
    const QPointer<QWidget> window = window_;
    window->removeEventFilter(this);
    // move() takes the place of the frame, setGeometry() that of the area inside it. With the
    // frame at 100 and 816 wide, and the inside at 108 and 800 wide, a wanted frame at 90, 826
    // wide, gives an inside at 98, 810 wide.
    const QRect frame = window->frameGeometry(), inner = window->geometry();
    if (rect.size() == frame.size())
        window->move(rect.topLeft());
    else
        window->setGeometry(
            QRect(rect.topLeft() + inner.topLeft() - frame.topLeft(), rect.size() - frame.size() + inner.size()));
    if (self && window) window->installEventFilter(this);
}

bool TDorvMagnetic::allowsSize(QSize size) const {
    // The limits apply to the window without its frame, so the frame's share is taken off first.
    const QSize inner = size - window_->frameGeometry().size() + window_->size();
    return inner == inner.expandedTo(window_->minimumSize()).boundedTo(window_->maximumSize());
}

}  // namespace folioport::mediacontrols
