#pragma once

#include <span>

#include "components/layout/tree/Nodes.h"

namespace folioport::layout {

/// Tells which cells of a table lie where, those that reach down from rows above too.
class CellGrid {
public:
    struct Entry {
        const Cell* cell = nullptr;
        std::size_t firstRow = 0;

        std::size_t lastRow() const { return firstRow + cell->rowSpan - 1; }
    };

    explicit CellGrid(const Table& table);

    /// By rising columns.
    std::span<const Entry> cellsIn(std::size_t row) const { return rows_[row]; }
    /// Null where there is none, also outside of the table.
    const Entry* entryAt(std::size_t row, std::size_t column) const;
    const Cell* at(std::size_t row, std::size_t column) const;
    /// The leading rows that repeat: no cell reaches out of them, and others follow.
    std::size_t headerRows() const { return headerRows_; }

private:
    std::vector<std::vector<Entry>> rows_;
    std::size_t headerRows_ = 0;
};

}  // namespace folioport::layout
