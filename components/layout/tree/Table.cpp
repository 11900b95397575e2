#include "components/layout/tree/Table.h"

#include "components/layout/tree/DocumentSource.h"
#include "components/layout/tree/Nodes.h"

namespace folioport::layout {

bool Table::has(std::size_t row) const {
    while (rest && row + 1 >= rows.size()) rest->readOn();
    return row < rows.size();
}

const PlacedCell* Table::placedAt(std::size_t row, std::size_t column) const {
    if (row >= rows.size()) return nullptr;
    const std::vector<PlacedCell>& placed = rows[row].placed;
    if (column < placed.size() && placed[column].cell->column == column) return &placed[column];
    const auto after =
        std::ranges::upper_bound(placed, column, {}, [](const PlacedCell& each) { return each.cell->column; });
    if (after == placed.begin()) return nullptr;
    return column - after[-1].cell->column < after[-1].cell->columnSpan ? &after[-1] : nullptr;
}

const Cell* Table::cellAt(std::size_t row, std::size_t column) const {
    const PlacedCell* placed = placedAt(row, column);
    return placed ? placed->cell : nullptr;
}

std::size_t Table::endAt(std::size_t row, std::size_t column) const {
    if (const Cell* cell = cellAt(row, column)) return cell->column + cell->columnSpan;
    if (row >= rows.size()) return grid.size();
    const std::vector<PlacedCell>& placed = rows[row].placed;
    const auto next =
        std::ranges::upper_bound(placed, column, {}, [](const PlacedCell& each) { return each.cell->column; });
    return next == placed.end() ? grid.size() : next->cell->column;
}

void Table::letGoBefore(std::size_t row) {
    if (row <= gone_) return;
    const std::size_t first = rows[row - 1].joinedFrom;  // the lines of two rows meet, and joined ones share cells
    for (; gone_ < first; ++gone_) rows[gone_] = {};
}

}  // namespace folioport::layout
