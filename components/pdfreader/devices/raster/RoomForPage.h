#pragma once

#include <cstdint>
#include <stop_token>

namespace folioport::pdfreader {

/// While it lives, a page's pixels may lie in memory. Pages that would take too much together wait for each other, in
/// the whole process; one alone never waits.
class RoomForPage {
public:
    /// Throws Cancelled after a stop request.
    RoomForPage(std::int64_t pixels, const std::stop_token& stop);
    RoomForPage(const RoomForPage&) = delete;
    RoomForPage& operator=(const RoomForPage&) = delete;
    ~RoomForPage();

private:
    const std::int64_t pixels_;
};

}  // namespace folioport::pdfreader
