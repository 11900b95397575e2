#pragma once

#include <cstdint>
#include <stop_token>

namespace folioport {

/// While it lives, a page's pixels may lie in memory. Pages that would take too much together wait for each other, in
/// the whole process; one alone never waits.
class RoomForPixels {
public:
    /// Throws Cancelled after a stop request.
    RoomForPixels(std::int64_t pixels, const std::stop_token& stop);
    RoomForPixels(const RoomForPixels&) = delete;
    RoomForPixels& operator=(const RoomForPixels&) = delete;
    ~RoomForPixels();

private:
    const std::int64_t pixels_;
};

}  // namespace folioport
