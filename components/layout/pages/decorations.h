#pragma once

#include "components/layout/pages/Columns.h"
#include "components/layout/pages/PageGeometry.h"

// What stands on a page without taking room from its text.

namespace folioport::layout {

Boxes pageBorders(const Section::PageBorders& borders, const PageGeometry& geometry);

void addLinesBetweenColumns(const Band& band, Boxes& boxes);

/// `count` is the number of lines since the numbers last began.
void addLineNumbers(const Band& band, const Section::LineNumbers& numbers, const TextStyle& style, std::int64_t& count,
                    Boxes& boxes);

}  // namespace folioport::layout
