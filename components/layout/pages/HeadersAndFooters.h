#pragma once

#include <map>

#include "components/layout/flow/flowBlocks.h"
#include "components/layout/pages/PageGeometry.h"
#include "components/layout/pages/PageNumbers.h"

namespace folioport::layout {

/// The header and the footer of a page, and what they leave for its body.
struct PageFrame {
    Boxes boxes;
    Length bodyTop = 0, bodyBottom = 0;
    Exclusions floats;

    Rect bodyIn(const Rect& margins) const { return {margins.x, bodyTop, margins.width, bodyBottom - bodyTop}; }
};

/// Sets headers and footers; those without fields once for their section.
class HeadersAndFooters {
public:
    HeadersAndFooters(const LayoutContext& context, const PageNumbers& numbers)
        : context_(context), numbers_(numbers) {}

    PageFrame frameOf(const Section& section, bool firstOfSection, const PageGeometry& geometry);

private:
    PageFrame set(const Section& section, bool titlePage, const PageGeometry& geometry) const;

    const LayoutContext& context_;
    const PageNumbers& numbers_;
    const Section* section_ = nullptr;
    std::map<bool, PageFrame> withoutFields_;  // of that section, by whether the page is odd
};

}  // namespace folioport::layout
