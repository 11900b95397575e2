#pragma once

#include "components/layout/text/LineHeight.h"

namespace folioport::layout {

/// What a line shows: the grounds of its runs, then their glyphs and lines in reading order.
Boxes lineBoxes(const LinePlan& line, const LineHeight& height, const LineSpace& space, const LayoutContext& context);

}  // namespace folioport::layout
