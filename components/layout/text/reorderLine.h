#pragma once

#include "components/layout/text/LinePlan.h"

namespace folioport::layout {

/// Turns what runs against the paragraph's direction, and then makes all places count from the left of a space that is
/// so wide.
void reorderLine(LinePlan& line, Length width);

}  // namespace folioport::layout
