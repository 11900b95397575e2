#pragma once

#include "platform/memory/SharedRoom.h"

namespace folioport::pdfreader {

/// While it lives, a page's pixels may lie in memory. Pages that would take too much together wait for each other.
class RoomForPage {
public:
    /// Throws Cancelled after a stop request.
    RoomForPage(std::int64_t pixels, const std::stop_token& stop);

private:
    const SharedRoom::Part part_;
};

}  // namespace folioport::pdfreader
