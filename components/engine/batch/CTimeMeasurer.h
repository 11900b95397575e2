#pragma once

#include <chrono>

namespace folioport::engine {

/// A batch's clock: runs from its construction and stands still during pauses.
class CTimeMeasurer {
public:
    double elapsedSeconds() const {
        return std::chrono::duration<double>((isPaused_ ? pauseStart_ : Clock::now()) - start_).count();
    }

    void pause() {
        if (!isPaused_) pauseStart_ = Clock::now();
        isPaused_ = true;
    }

    void resume() {
        if (isPaused_) start_ += Clock::now() - pauseStart_;
        isPaused_ = false;
    }

private:
    using Clock = std::chrono::steady_clock;

    Clock::time_point start_ = Clock::now();
    Clock::time_point pauseStart_;
    bool isPaused_ = false;
};

}  // namespace folioport::engine
