#pragma once

#include "components/layout/flow/BreakToken.h"
#include "components/layout/flow/Space.h"

namespace folioport::layout {

/// A paragraph between its neighbours, each of which is null when it is no paragraph. Floats don't count.
struct Neighbours {
    Neighbours(const Story& blocks, std::size_t index);

    const Paragraph* before = nullptr;
    const Paragraph* self = nullptr;
    const Paragraph* after = nullptr;
    const Paragraph* firstOfTable = nullptr;  // when a table follows
    bool isFirst = false;                     // of its story
    bool isLast = false;
};

/// The next block that doesn't float; null at the end of the story.
const Block* nextInFlow(const Story& blocks, std::size_t index);

Length spaceBefore(const Neighbours& paragraph);
Length spaceAfter(const Neighbours& paragraph, Space::Story story);

/// From the end of the text above a paragraph, which has `after` as its own space, to the paragraph's top.
Length spaceBetween(Length after, const Neighbours& paragraph, const Space& space, const Settings& settings);

/// What is left of the space before when the paragraph is the first thing in its room.
Length spaceAtTop(const Neighbours& paragraph, BreakToken::Cause cause, const Space& space, const Settings& settings);

}  // namespace folioport::layout
