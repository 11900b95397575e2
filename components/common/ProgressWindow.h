#pragma once

#include <cstdint>

#include "interfaces/ProgressListener.h"

namespace folioport::common {

/// The part of a longer operation that one step fills: the step's 0 to 1,000,000 becomes [low, high] of the whole.
struct ProgressWindow {
    double low = 0;
    double high = 1;

    std::int32_t scale(std::int32_t progress) const {
        return static_cast<std::int32_t>(wholeProgress * ((high - low) * progress / wholeProgress + low));
    }
};

}  // namespace folioport::common
