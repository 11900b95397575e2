#pragma once

#include <chrono>

namespace folioport {

/// Measures elapsed time, less what measuring itself takes.
class DorvStopWatch {
public:
    DorvStopWatch() {
        Start();
        overhead_ = Stop();
    }

    void Start() { start_ = std::chrono::steady_clock::now(); }
    /// Seconds since the last start.
    double Stop() const {
        return std::chrono::duration<double>(std::chrono::steady_clock::now() - start_).count() - overhead_;
    }

private:
    std::chrono::steady_clock::time_point start_;
    double overhead_ = 0;
};

}  // namespace folioport
