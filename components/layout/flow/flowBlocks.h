#pragma once

#include "components/layout/flow/BreakToken.h"
#include "components/layout/flow/Space.h"

namespace folioport::layout {

/// What a space has taken.
struct Flowed {
    Boxes boxes;                      // none when nothing fits
    Length height = 0;                // to the end of the last line, row or border
    Length overhang = 0;              // so much of its last line may lie over the bottom margin or a note
    Length spaceAfter = 0;            // of the last paragraph, when it has ended here; it never needs to fit
    std::optional<BreakToken> next;   // none when all is set
    std::vector<PlacedFloat> floats;  // those whose anchors are in it

    /// Into the coordinates of a room around the space; the height then counts from that room's top.
    void moveBy(Length dx, Length dy);
};

/// Sets blocks from a token on, until the space is full or a break comes. Body, cell, header, note and text box all use
/// it. It changes nothing, so keeps, balancing and wrapping are "try again from this token".
Flowed flowBlocks(const Story& blocks, const BreakToken& from, const Space& space, const LayoutContext& context);

ContentWidths widthsOf(const Blocks& blocks, const LayoutContext& context);

}  // namespace folioport::layout
