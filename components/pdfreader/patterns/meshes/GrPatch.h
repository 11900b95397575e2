#pragma once

#include <cstdint>

#include "graphics/drawing/geometry.h"

namespace folioport::pdfreader {

class MeshColors;
class MeshCutter;

/// A curved surface with a colour at each corner.
struct GrPatch {
    /// The control point p(i, j) has the index 4 i + j.
    std::array<graphics::Point, 16> points;
    /// The numbers of the colours at p00, p03, p33 and p30.
    std::array<std::uint32_t, 4> colors;

    /// Makes the four inner points from the border, as a Coons patch has them.
    void implyInnerPoints();
    /// Patches that share a side leave no gap.
    void cut(const MeshColors& meshColors, MeshCutter& cutter) const;
};

}  // namespace folioport::pdfreader
