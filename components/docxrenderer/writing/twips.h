#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>

namespace folioport::docxrenderer {

inline constexpr std::int64_t twipsPerPoint = 20;

/// Within what a document may hold, which is more than any page measures.
inline std::int64_t inTwips(double points) {
    constexpr double longest = 22 * 72;
    return std::llround(std::clamp(points, -longest, longest) * twipsPerPoint);
}
inline std::int64_t inHalfPoints(double points) { return std::llround(points * 2); }

}  // namespace folioport::docxrenderer
