#pragma once

#include <cmath>
#include <cstdint>

namespace folioport::docxrenderer {

inline constexpr std::int64_t twipsPerPoint = 20;

inline std::int64_t inTwips(double points) { return std::llround(points * twipsPerPoint); }
inline std::int64_t inHalfPoints(double points) { return std::llround(points * 2); }

}  // namespace folioport::docxrenderer
