#pragma once

#include "components/fo/Writing.h"

namespace folioport::fo {

/// Writes an `x:math` into a block whose characters have the format `around`.
void writeEquation(Writing& writing, const document::RtfMath& equation, const CharFormat& around);

}  // namespace folioport::fo
