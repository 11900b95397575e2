#pragma once

#include "components/docxrenderer/structure/Row.h"

namespace folioport::docxrenderer {

/// Whether what was drawn on both sides of a gutter, one side after the other, are columns: texts, or lists such as the
/// entries of an index. Labels and their values are none.
bool areColumns(Rows rows, Extent strip);

}  // namespace folioport::docxrenderer
