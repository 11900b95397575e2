#pragma once

#include <cstdint>
#include <limits>

namespace folioport::document {

/// What only some receivers want.
struct ReadingOptions {
    /// A table whose file leaves widths open keeps them so, with 0 in its grid; else its cells share the width.
    bool keepsOpenWidths = false;
    /// Of a drawing that is there in both forms DrawingML is read, not VML.
    bool prefersDrawingMl = false;
    /// Of its forms one with text is read.
    bool prefersText = false;
    /// So many may still come; a text with more is refused.
    std::int64_t paragraphsLeft = std::numeric_limits<std::int64_t>::max();
    std::int64_t cellsLeft = std::numeric_limits<std::int64_t>::max();
    std::int64_t signsLeft = std::numeric_limits<std::int64_t>::max();  // tabs, breaks and the like
};

}  // namespace folioport::document
