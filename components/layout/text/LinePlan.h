#pragma once

#include "components/layout/text/ShapedParagraph.h"

namespace folioport::layout {

/// The clusters that a line has taken, and where they stand. Until reorderLine() all places count from the edge at
/// which the paragraph starts, and grow in its direction.
struct LinePlan {
    struct Place {
        Length x = 0, width = 0;
        Leader leader = Leader::none;  // of a tab
    };
    /// What stands in one free stretch.
    struct Segment {
        std::size_t first = 0, end = 0;
        std::size_t visibleEnd = 0;      // what follows hangs over
        Length right = 0;                // of its room
        bool full = false;               // more didn't fit
        bool endsInHangingSign = false;  // beyond `right`
    };

    const ShapedParagraph& text;
    std::size_t first = 0;
    std::vector<Place> places;
    std::vector<Segment> segments;
    const Break* endingBreak = nullptr;

    std::size_t end() const { return first + places.size(); }
    Place& operator[](std::size_t cluster) { return places[cluster - first]; }
    const Place& operator[](std::size_t cluster) const { return places[cluster - first]; }
};

}  // namespace folioport::layout
