#pragma once

#include "components/fo/Writing.h"

namespace folioport::fo {

/// Cells that are merged become one, with the content of the first.
void writeTable(Writing& writing, const document::RtfTable& table);

}  // namespace folioport::fo
