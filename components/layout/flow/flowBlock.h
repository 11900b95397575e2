#pragma once

#include "components/layout/flow/flowParagraph.h"

namespace folioport::layout {

/// Sets the one block that the token names into a slot; `isFirst` when nothing stands above it in the space. All that
/// comes back is in the coordinates of the space.
Flowed flowBlock(const Story& blocks, const BreakToken& from, bool isFirst, const Slot& slot, const Space& space,
                 const LayoutContext& context);

}  // namespace folioport::layout
