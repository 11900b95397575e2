#pragma once

#include "components/layout/tree/Document.h"

namespace folioport::layout {

/// The least room that margins, headers and columns must leave for text, each way.
inline constexpr Length leastRoom = points(36);

/// The measures of one page of a section, made sound. All count from the paper's top left corner.
struct PageGeometry {
    PageGeometry(const Section& section, const Settings& settings, bool oddPage);

    Rect paper;
    Rect margins;               // the area inside them
    std::vector<Rect> columns;  // in the order in which they fill
    bool oddPage = true;
};

}  // namespace folioport::layout
