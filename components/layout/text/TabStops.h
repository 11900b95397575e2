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

private:
    TabStop nextStop(Length x, bool& isOwn) const;
    TabStop stopOf(const PositionTab& tab) const;
    Length widthBefore(const TabStop& stop, std::size_t tab) const;

    const ShapedParagraph& text_;
    Length width_;
    Length paperEdge_;
    Length defaultTab_;
};

}  // namespace folioport::layout
