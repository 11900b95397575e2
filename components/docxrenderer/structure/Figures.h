#pragma once

#include <map>
#include <vector>

#include "components/docxrenderer/structure/Region.h"

namespace folioport::docxrenderer {

/// The illustrations of a page, until each has become a block of a cell or of the page.
class Figures {
public:
    explicit Figures(const std::vector<Illustration>& illustrations);

    /// Moves the figures that lie in a cell into its region.
    void takeInside(const graphics::Box& cell, Region& region);
    /// Moves all others into the page's region. The text on a figure leaves the region's lines and follows the figure.
    void takeRest(const DrawnPage& page, Region& region);

private:
    /// What lies in boxes that the text runs round leaves the region's flow.
    void takeBoxes(const DrawnPage& page, Region& region);
    Block blockOf(const Illustration& illustration) const;

    const std::vector<Illustration>& all_;
    std::multimap<double, const Illustration*> rest_;  // by their tops
};

}  // namespace folioport::docxrenderer
