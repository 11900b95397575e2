#pragma once

#include <limits>

#include "components/docxrenderer/structure/Row.h"

namespace folioport::docxrenderer {

/// Rows that were drawn column by column: first all on one side of a gutter, then all on the other.
struct DrawnColumns {
    Rows rows;
    std::size_t above = 0;  // so many at their top lie only on the first side
    std::size_t below = 0;  // and at their end only on the second
};

/// From the top; `strip` is the gutter, and only what lies right of `left` counts. Nothing where some rows were drawn
/// to and fro, as when a page is put together from pieces.
std::vector<DrawnColumns> findDrawnColumns(Rows rows, Extent strip, bool rightToLeft,
                                           double left = -std::numeric_limits<double>::infinity());

}  // namespace folioport::docxrenderer
