#pragma once

#include "components/layout/flow/flowBlocks.h"

namespace folioport::layout {

/// Sets a table from the token's row on, at the top of the space. Of the token that comes back only `row` and `inner`
/// count.
Flowed flowTable(const Table& table, const BreakToken& from, const Space& space, const LayoutContext& context);

ContentWidths widthsOf(const Table& table, const LayoutContext& context);

}  // namespace folioport::layout
