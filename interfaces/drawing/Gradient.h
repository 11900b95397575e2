#pragma once

#include <array>
#include <cstdint>
#include <vector>

namespace folioport {

struct GradientStop {
    double position = 0;     // 0 to 1
    std::int32_t color = 0;  // 0x00BBGGRR
    std::int32_t alpha = 255;
};

/// Colours that run from one point to another, or from one circle to another, as in PDF. It is immutable and shared,
/// and fills paths and glyphs. Givers unroll repeated gradients, and send a gradient stroke as its outline.
struct Gradient {
    bool radial = false;
    bool extendStart = false;  // without, nothing is painted before the start
    bool extendEnd = false;
    double x0 = 0, y0 = 0, r0 = 0;
    double x1 = 0, y1 = 0, r1 = 0;
    std::array<double, 6> matrix{1, 0, 0, 1, 0, 0};  // from these into the path's coordinates
    std::vector<GradientStop> stops;                 // at least one, their positions never falling
};

}  // namespace folioport
