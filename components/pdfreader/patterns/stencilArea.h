#pragma once

#include "graphics/drawing/Path.h"
#include "interfaces/drawing/Picture.h"

namespace folioport::pdfreader {

/// Where a stencil paints, as rectangles that don't overlap, within the unit square whose top row is its first. Of one
/// with very many runs only every n-th row and column count.
graphics::Path stencilArea(const Picture& stencil);

}  // namespace folioport::pdfreader
