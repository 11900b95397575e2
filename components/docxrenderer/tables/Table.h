#pragma once

#include <optional>
#include <vector>

#include "components/docxrenderer/page/DrawnPage.h"

namespace folioport::docxrenderer {

struct Table;

struct Border {
    double width = 0;  // 0 for none
    graphics::Rgba color;
    bool hasGaps = false;  // the page shows only a part of it, or nothing
};

struct Cell {
    std::size_t row = 0, column = 0;
    std::size_t rowSpan = 1, columnSpan = 1;
    graphics::Box box;  // between its grid lines
    Border left, top, right, bottom;
    std::optional<graphics::Rgba> shading;
    GlyphNumbers glyphs;  // without those of nested tables
    std::vector<Table> tables;
};

struct Table {
    std::vector<double> columnLines;  // from the left; one more than there are columns
    std::vector<double> rowLines;
    std::vector<Cell> cells;  // row by row; together they fill the grid

    graphics::Box box() const {
        return graphics::Box::between({columnLines.front(), rowLines.front()}, {columnLines.back(), rowLines.back()});
    }
};

}  // namespace folioport::docxrenderer
