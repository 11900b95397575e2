#pragma once

#include "components/layout/text/ShapedParagraph.h"

namespace folioport::layout {

/// Tells how wide the tabs of a line are. Places count from the edge at which the paragraph starts.
class TabStops {
public:
    TabStops(const ShapedParagraph& text, const LineSpace& space, const Settings& settings);

    struct Jump {
        Length width = 0;
        Leader leader = Leader::none;
        bool leavesLine = false;  // no stop is left on it
        Length right = 0;         // how far the line now reaches
    };
    /// For the tab that stands at `x` in a line that ends at `right`.
    Jump jump(std::size_t tab, Length x, Length right) const;
    /// Where the line from `first` on begins in a table cell. There a number needs no tab to stand at a decimal stop,
    /// if that is the only one.
    Length startInCell(std::size_t first, const Stretch& room) const;

private:
    TabStop nextStop(Length x, bool& isOwn) const;
    TabStop stopOf(const PositionTab& tab) const;
    Length widthBefore(const TabStop& stop, std::size_t first) const;
    Length advanceOf(std::size_t cluster) const;

    const ShapedParagraph& text_;
    Length width_;
    Length paperEdge_;
    Length defaultTab_;
};

}  // namespace folioport::layout
