#pragma once

#include "components/layout/tables/RowLayout.h"

namespace folioport::layout {

/// A group for each row that is set: the grounds of its cells, their texts, their borders.
Boxes tableBoxes(const TableFrame& frame, const RowLayout& layout);

}  // namespace folioport::layout
