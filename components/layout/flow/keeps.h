#pragma once

#include "components/layout/tree/Nodes.h"

namespace folioport::layout {

/// Whether the block's last line or row must stand with the first of the next block.
bool keepsWithNext(const Block& block);
bool keepsWithNext(const Row& row);

/// A paragraph that is longer than its room.
struct ParagraphBreak {
    std::size_t fitting = 0;  // lines
    bool oneLineLeft = false;
    bool atBeginning = false;  // the first of them is the paragraph's first
    bool mustTake = false;     // the room is an empty column
    bool controlsWidows = true;
};

/// How many of the fitting lines stay in the room.
std::size_t linesThatStay(const ParagraphStyle& style, const ParagraphBreak& at);

}  // namespace folioport::layout
