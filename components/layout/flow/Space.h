#pragma once

#include "components/layout/flow/Exclusions.h"

namespace folioport::layout {

/// The room into which blocks are set. (0, 0) is its top left corner, for all that is in it and all that comes back.
struct Space {
    enum class Story : std::uint8_t { body, cell, headerOrFooter, note, box };

    Length width = 0;
    Length height = unbounded;
    Story story = Story::box;
    /// Nothing is above it in its column, so it takes something whatever that costs; any other space may stay empty.
    bool atTop = true;
    /// The space after the paragraph that ended the section before.
    Length spaceAbove = 0;
    std::optional<Color> ground;
    Length gridPitch = 0;
    /// The borders round its last paragraph reach down to here: a frame is as high as it says.
    Length leastBottom = 0;

    /// What floats are placed from.
    Rect paper;
    Rect margins;
    bool oddPage = true;
    /// The floats that lie on the page already. One that is among them stays where it is when its anchor comes.
    Exclusions floats;

    /// The same page as seen from an area inside this space.
    Space within(const Rect& area) const {
        Space inner = *this;
        inner.width = area.width;
        inner.height = area.height;
        inner.leastBottom = 0;
        inner.paper = paper.movedBy(-area.x, -area.y);
        inner.margins = margins.movedBy(-area.x, -area.y);
        inner.floats = floats.movedBy(-area.x, -area.y);
        return inner;
    }
};

}  // namespace folioport::layout
