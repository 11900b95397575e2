#pragma once

#include "components/layout/Box.h"
#include "components/layout/LayoutContext.h"

namespace folioport::layout {

/// A drawing at (0, 0) with its texts set, in its own size or another. A text box that fits itself to its text comes
/// back in the size that this gives.
Box layOutDrawing(const Drawing& drawing, Length width, Length height, const LayoutContext& context);

}  // namespace folioport::layout
