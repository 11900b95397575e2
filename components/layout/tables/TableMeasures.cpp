/*
 * Remembers column widths per table and finished cells per width, so that asking again costs
 * little. Widths are found in two steps: stageAt() measures content ahead of the row asked for,
 * and widthsOf() turns a stage into widths once for each room. endPage() has to run between pages,
 * as it drops the finished cells and the tables that went unused.
 */
#include "components/layout/tables/TableMeasures.h"

#include <algorithm>
#include <utility>

namespace folioport::layout {

/// The leading rows tell what all need. Where one further down needs more, the columns grow from a page or two above it
/// on, since a space has its columns before it has its rows.
TableMeasures::Stage& TableMeasures::stageAt(const Table& table, std::size_t row, const LayoutContext& context) {
    constexpr std::size_t rowsAhead = 100, rowsAtOnce = 20;  // few, so that most are set before they are forgotten
    Measured& own = tables_[&table];
    own.used = true;
    std::vector<Stage>& stages = own.stages;
    if (stages.empty()) stages.push_back({.content = std::vector<ContentWidths>(table.grid.size())});
    while (own.rows <= row + rowsAhead && table.has(own.rows)) {
        const std::size_t first = own.rows;
        own.rows += first == 0 ? Table::leadingRows : rowsAtOnce;
        table.has(own.rows);
        std::vector<ContentWidths> content = stages.back().content;
        widenColumns(table, first, std::min(own.rows, table.rows.size()), context, content);
        if (content == stages.back().content) continue;
        // A need found in rows from 300 on counts from row 200. Since the rows up to 100 ahead are
        // measured first, a later find can't change the widths for a row already asked about.
        stages.push_back({first - std::min(first, rowsAhead), std::move(content)});
    }
    // The first stage starts at row 0, so there is always one before the bound. Of several with
    // the same first row, the last and widest counts.
    return std::ranges::upper_bound(stages, row, {}, &Stage::firstRow)[-1];
}

const std::vector<Length>& TableMeasures::widthsOf(const Table& table, std::size_t row, const TableRoom& room,
                                                   const LayoutContext& context) {
    Stage& stage = stageAt(table, row, context);
    const auto [known, isNew] = stage.widths.try_emplace(room);
    if (isNew) known->second = columnWidths(table, stage.content, room);
    return known->second;
}

Flowed TableMeasures::flowCell(const Cell& cell, const BreakToken& from, const Space& space,
                               const LayoutContext& context) {
    const bool isSimple = cell.blocks.size() == 1 && std::holds_alternative<Paragraph>(cell.blocks.front());
    if (isSimple || !from.isAtBeginning()) return flowBlocks(cell.blocks, from, space, context);
    const std::pair key(&cell, space.width);
    const auto known = wholeCells_.find(key);
    // A lower space needs a new flow, since the cell may have to split there.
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
        // Takes back the mark in the same step, so that the next page has to set it again.
        table = std::exchange(table->second.used, false) ? std::next(table) : tables_.erase(table);
    }
}

}  // namespace folioport::layout
