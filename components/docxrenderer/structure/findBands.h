#pragma once

#include <vector>

#include "components/docxrenderer/structure/Row.h"

namespace folioport::docxrenderer {

/// A part of a page that is set in columns.
struct BandPlace {
    double top = 0;  // it holds the rows whose tops lie from here to before `end`
    double end = 0;
    std::vector<double> gutters;  // a place in each, from the left
    std::vector<bool> isSidebar;  // of each column
    bool wereDrawn = false;       // its columns one after the other, which tells them best
};

/// From the top.
std::vector<BandPlace> findBands(std::vector<Row> rows);

}  // namespace folioport::docxrenderer
