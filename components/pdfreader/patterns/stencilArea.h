#pragma once

#include <stop_token>

#include "graphics/drawing/Path.h"
#include "graphics/drawing/Workload.h"
#include "interfaces/drawing/Picture.h"

namespace folioport::pdfreader {

/// Where a stencil paints, as rectangles that don't overlap, within the unit square whose top row is its first. Of one
/// with very many runs only every n-th row and column count. Throws Cancelled after a stop.
graphics::Path stencilArea(const Picture& stencil, const std::stop_token& stop, const graphics::Workload& work);

}  // namespace folioport::pdfreader
