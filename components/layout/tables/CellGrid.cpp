/*
 * Enters each cell into every row that it covers, so that a lookup by row and column needs no
 * search through the rows above. Rows are filled from the top, and each is sorted once the rows
 * over it have added their merged cells.
 */
#include "components/layout/tables/CellGrid.h"

#include <algorithm>

namespace folioport::layout {

CellGrid::CellGrid(const Table& table) : rows_(table.rows.size()) {
    for (std::size_t row = 0; row < rows_.size(); ++row) {
        for (const Cell& cell : table.rows[row].cells) {
            // The spans must end within the table, since `row + i` isn't checked.
            for (std::size_t i = 0; i < cell.rowSpan; ++i) rows_[row + i].push_back({&cell, row});
        }
        std::ranges::sort(rows_[row], {}, [](const Entry& entry) { return entry.cell->column; });
    }
    std::size_t row = 0;
    for (; row < rows_.size() && table.rows[row].header; ++row) {
        if (std::ranges::all_of(rows_[row], [&](const Entry& entry) { return entry.lastRow() == row; }))
            headerRows_ = row + 1;
    }
    if (row == rows_.size()) headerRows_ = 0;
}

const CellGrid::Entry* CellGrid::entryAt(std::size_t row, std::size_t column) const {
    if (row >= rows_.size()) return nullptr;
    const auto after =
        std::ranges::upper_bound(rows_[row], column, {}, [](const Entry& entry) { return entry.cell->column; });
    if (after == rows_[row].begin()) return nullptr;
    // The last cell that begins at or before the column: one at column 2 that spans 3 covers
    // column 4, as 4 - 2 < 3, but not 5.
    const Entry& entry = after[-1];
    return column - entry.cell->column < entry.cell->columnSpan ? &entry : nullptr;
}

const Cell* CellGrid::at(std::size_t row, std::size_t column) const {
    const Entry* entry = entryAt(row, column);
    return entry ? entry->cell : nullptr;
}

}  // namespace folioport::layout
