#pragma once

#include "components/layout/tree/Nodes.h"

namespace folioport::layout {

/// Decides which line stands between two cells: a cell's goes before the table's, and of two the wider, then the
/// darker. Left and right are those of a table that runs from left to right.
class CellBorders {
public:
    explicit CellBorders(const Table& table) : table_(table) {}

    /// Above a column of a row, and below it; none inside a merged cell. In a table with spacing that is the cell's own
    /// line above, and below the last row that around the table.
    Border above(std::size_t row, std::size_t column) const;
    Border below(std::size_t row, std::size_t column) const;
    /// At the left of a column, which may be the one behind the last.
    Border before(std::size_t row, std::size_t column) const;
    /// What a cell has by itself: in a table with spacing, and where a page cuts it.
    Sides<Border> around(const PlacedCell& entry) const;

    /// What keeps a cell's text off its edges: its margins, and at the sides at least the half of a line that lies
    /// inside. In a table with spacing its own lines lie inside, but that above it counts for the whole row.
    Sides<Length> marginsOf(const PlacedCell& entry) const;

    /// The next column at which another line may stand between this row and the one below.
    std::size_t nextEdge(std::size_t row, std::size_t column) const;

    Length widestAbove(std::size_t row) const;
    Length widestBelow(std::size_t row) const;

private:
    bool hasSpacing() const { return table_.cellSpacing > 0; }
    Border between(std::size_t upperRow, std::size_t lowerRow, std::size_t column, std::size_t ownRow) const;

    const Table& table_;
};

}  // namespace folioport::layout
