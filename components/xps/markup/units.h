#pragma once

#include "graphics/drawing/geometry.h"

namespace folioport::xps {

using graphics::Box;
using graphics::Matrix;
using graphics::Point;

/// Of all lengths in the markup.
inline constexpr double unitsPerInch = 96;
inline constexpr double millimetresPerUnit = graphics::millimetresPerInch / unitsPerInch;

/// Commands get the markup's own numbers, under a transform to millimetres. This is for those that they take as points.
constexpr double inPoints(double length) { return length / graphics::millimetresPerPoint; }

}  // namespace folioport::xps
