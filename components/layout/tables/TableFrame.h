#pragma once

#include "components/layout/flow/flowBlocks.h"
#include "components/layout/tables/CellBorders.h"

namespace folioport::layout {

/// A table in a space: where its columns lie, and what surrounds the text of its cells.
class TableFrame {
public:
    /// The space begins with this row.
    TableFrame(const Table& table, std::size_t row, const Space& space, const LayoutContext& context);

    const Table& table;
    const CellBorders borders;

    /// The line at the beginning of a column, which may be the one behind the last.
    Length edge(std::size_t column) const { return edges_[column]; }
    /// The area of some columns between two heights; borders lie on its sides.
    Rect area(std::size_t column, std::size_t count, Length top, Length bottom) const;
    /// The same for a cell, inside the spacing of its table.
    Rect areaOf(const Cell& cell, Length top, Length bottom) const;
    /// From the top of the table to its first row, where a page may cut it.
    Length roomAtTop(std::size_t row) const;
    /// From the top of a row to the inside of its cells' borders, and from there to the end of the table.
    Length roomAbove(std::size_t row) const;
    Length roomBelow(std::size_t row) const;

private:
    std::vector<Length> edges_;
};

}  // namespace folioport::layout
