#pragma once

#include <map>

#include "components/layout/flow/Space.h"

namespace folioport::layout {

/// What stands in a float, wherever it lies.
struct FloatContent {
    std::shared_ptr<const Boxes> boxes;
    Length width = 0, height = 0;
    Length shift = 0;  // how far its left edge lies right of the place that an offset gives
};

/// Sets the content of each float once for a page. Text is tried again around its floats, so without this, floats in
/// floats would cost 2 to the power of their depth.
class FloatContents {
public:
    const FloatContent& of(const Float& source, const Space& space, const LayoutContext& context);
    void endPage() { known_.clear(); }

private:
    std::map<std::pair<const Float*, Length>, FloatContent> known_;  // by the width of their space
};

}  // namespace folioport::layout
