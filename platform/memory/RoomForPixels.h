#pragma once

#include <cstdint>
#include <stop_token>

namespace folioport {

/// While it lives, a page's pixels may lie in memory. Pages that would take too much together wait for each other, in
/// the whole process; one alone never waits. Nor does a page that is painted wait for the pictures that are decoded for
/// it and others, which have a room of their own.
class RoomForPixels {
public:
    enum Use { painting, decoding };

    /// Throws Cancelled after a stop request.
    RoomForPixels(std::int64_t pixels, const std::stop_token& stop, Use use = painting);
    RoomForPixels(const RoomForPixels&) = delete;
    RoomForPixels& operator=(const RoomForPixels&) = delete;
    ~RoomForPixels();

private:
    const std::int64_t pixels_;
    const Use use_;
};

}  // namespace folioport
