#pragma once

#include "components/layout/text/LinePlan.h"

namespace folioport::layout {

/// Moves the clusters of each stretch as the paragraph's alignment says.
void alignLine(LinePlan& line);

}  // namespace folioport::layout
