#include "components/layout/tables/TableMeasures.h"

#include <algorithm>
#include <utility>

namespace folioport::layout {

TableMeasures::Measured& TableMeasures::measured(const Table& table, const LayoutContext& context) {
    auto known = tables_.find(&table);
    if (known == tables_.end()) {
        CellGrid grid(table);
        std::vector<ContentWidths> content = measureColumns(table, grid, context);
        known = tables_.emplace(&table, Measured{std::move(grid), std::move(content)}).first;
    }
    known->second.used = true;
    return known->second;
}

const std::vector<Length>& TableMeasures::widthsOf(const Table& table, const TableRoom& room,
                                                   const LayoutContext& context) {
    Measured& own = measured(table, context);
    const auto [known, isNew] = own.widths.try_emplace(room);
    if (isNew) known->second = columnWidths(table, own.content, room);
    return known->second;
}

Flowed TableMeasures::flowCell(const Cell& cell, const BreakToken& from, const Space& space,
                               const LayoutContext& context) {
    if (!from.isAtBeginning()) return flowBlocks(cell.blocks, from, space, context);
    const std::pair key(&cell, space.width);
    const auto known = wholeCells_.find(key);
    if (known != wholeCells_.end() && known->second.height <= space.height) return known->second;

    Flowed flowed = flowBlocks(cell.blocks, {}, space, context);
    const bool dependsOnPlace =
        std::ranges::any_of(flowed.floats, [](const PlacedFloat& each) { return !each.source->inCell; });
    if (!flowed.next && !dependsOnPlace) wholeCells_[key] = flowed;
    return flowed;
}

void TableMeasures::endPage() {
    wholeCells_.clear();
    for (auto table = tables_.begin(); table != tables_.end();) {
        table = std::exchange(table->second.used, false) ? std::next(table) : tables_.erase(table);
    }
}

}  // namespace folioport::layout
