#pragma once

#include <QTimer>
#include <functional>

namespace folioport::window {

/// Shows changes at most once in a frame of the screen, however often they come.
class FrameTimer : public QTimer {
public:
    explicit FrameTimer(const std::function<void()>& show) {
        setSingleShot(true);
        setInterval(16);
        callOnTimeout(this, show);
    }
    void ask() {
        if (!isActive()) start();
    }
};

}  // namespace folioport::window
