#pragma once

#include "components/html/css/ComputedStyle.h"

namespace folioport::html {

/// Whether a browser shows nothing of an element because it is folded to nothing or moved out of the window. Pages do
/// so with closed parts and with texts for screen readers.
bool isOutOfSight(const ComputedStyle& style);

}  // namespace folioport::html
