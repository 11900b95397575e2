#pragma once

#include "graphics/raster/shapes/LineStyle.h"
#include "graphics/raster/shapes/Polylines.h"

namespace folioport::graphics {

/// Cuts lines into the dashes of a style, whose lengths count before `toPixels`; those outside the view are left out.
/// False when there would be more than about `mostDashes`, so that the lines are to stay solid; some may have been
/// made.
bool applyDashes(const Polylines& lines, const LineStyle& style, const Matrix& toPixels, const Box& view,
                 std::size_t mostDashes, Polylines& dashes);

}  // namespace folioport::graphics
