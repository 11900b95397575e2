#pragma once

#include "components/layout/flow/flowBlocks.h"
#include "components/layout/flow/spacing.h"

namespace folioport::layout {

/// The part of a space that one block may take.
struct Slot {
    Length top = 0;        // where the block before it has ended
    Length anchorTop = 0;  // the same with that block's space after: floats count from here
    Length bottom = 0;
    bool mustTake = false;
    const Exclusions& floats;
};

/// Sets a paragraph from a place on, `gap` below the slot's top, with its floats. What comes back is in the coordinates
/// of the space, its height too; of the token only `text` and `cause` count. After a break at the paragraph's very end
/// the token's `block` is 1.
Flowed flowParagraph(const Neighbours& paragraph, TextPosition from, Length gap, const Slot& slot, const Space& space,
                     const LayoutContext& context);

}  // namespace folioport::layout
