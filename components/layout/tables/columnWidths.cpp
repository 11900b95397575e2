/*
 * Measures what cells need and divides a table's width among its columns. widenColumns() raises
 * the minimum and preferred widths batch by batch; columnWidths() starts from the widths that
 * cells and grid ask for, lifts them to the content's minimum and then fits their sum to the room,
 * except where fixed columns leave the content no say. In both, cells in a single column count
 * first, and merged cells then share out only what their columns lack.
 */
#include "components/layout/tables/columnWidths.h"

#include <algorithm>
#include <numeric>
#include <ranges>
#include <span>

#include "components/layout/flow/flowBlocks.h"
#include "components/layout/tables/CellBorders.h"

namespace folioport::layout {
namespace {

using Widths = std::vector<Length>;

Length sumOf(std::span<const Length> widths) { return std::accumulate(widths.begin(), widths.end(), Length(0)); }

/// Adds `amount` in proportion to the weights; in equal parts where they are all 0.
void shareOut(Length amount, std::span<Length> widths, Widths weights) {
    if (sumOf(weights) <= 0) weights.assign(widths.size(), 1);
    Length weightLeft = sumOf(weights);
    for (std::size_t i = 0; i < widths.size() && weightLeft > 0; ++i) {
        // Each share is taken from what is left, so rounding loses nothing: 10 over three equal
        // weights gives 3, 4 and 3.
        const Length share = std::llround(static_cast<double>(amount) * weights[i] / weightLeft);
        widths[i] += share;
        amount -= share;
        weightLeft -= weights[i];
    }
}

void scaleTo(Length sum, std::span<Length> widths) {
    shareOut(sum - sumOf(widths), widths, {widths.begin(), widths.end()});
}

/// Only the widest columns give way, all to one width, until the sum is no more than `most`.
void cutWidest(Length most, Widths& widths) {
    Widths rising = widths;
    std::ranges::sort(rising);
    for (std::size_t i = 0; i < rising.size(); most -= rising[i++]) {
        // With 100 for widths of 20, 50 and 70, the 20 stays below its share of 33 and leaves 80,
        // and the other two become 40 each.
        const Length share = most / static_cast<Length>(rising.size() - i);
        if (rising[i] <= share) continue;
        for (Length& width : widths) width = std::min(width, share);
        return;
    }
}

/// What a cell asks of its columns.
struct Demand {
    const Cell* cell = nullptr;
    Length width = 0;
};

/// The widest cell that lies alone in each column.
void takeWidestAlone(const std::vector<Demand>& demands, Widths& widths) {
    for (const auto& [cell, width] : demands) {
        if (cell->columnSpan == 1) widths[cell->column] = std::max(widths[cell->column], width);
    }
}

void shareOutWhatSpansLack(const std::vector<Demand>& demands, Widths& widths) {
    for (const auto& [cell, width] : demands) {
        const auto spanned = std::span(widths).subspan(cell->column, cell->columnSpan);
        // Columns of 50 and 100 under a cell that wants 300 become 100 and 200. Each cell sees
        // what the ones before it have added.
        if (width > sumOf(spanned)) scaleTo(width, spanned);
    }
}

ContentWidths widthsOfCell(const Cell& cell, const LayoutContext& context) {
    constexpr Length oneTurnedLine = points(12);
    ContentWidths widths = cell.style->turn == TextTurn::none ? widthsOf(cell.blocks, context)
                                                              : ContentWidths{oneTurnedLine, oneTurnedLine};
    // Without wrapping, the cell can't get narrower than its preferred width, unless it names a
    // length itself.
    if (cell.style->noWrap && cell.width.unit != PreferredWidth::Unit::length) widths.minimum = widths.preferred;
    return widths;
}

Length lengthOf(const PreferredWidth& width, Length whole) {
    if (width.unit == PreferredWidth::Unit::percent) return std::llround(width.percent / 100 * whole);
    // 0 means that no width is asked for.
    return width.unit == PreferredWidth::Unit::length ? width.length : 0;
}

Widths preferredWidths(const Table& table, const std::vector<ContentWidths>& content, Length tableWidth) {
    std::vector<Demand> demands;
    for (const Row& row : table.rows | std::views::take(Table::leadingRows)) {
        for (const Cell& cell : row.cells) demands.push_back({&cell, lengthOf(cell.width, tableWidth)});
    }
    Widths widths(table.grid.size());
    takeWidestAlone(demands, widths);
    for (std::size_t column = 0; column < widths.size(); ++column) {
        // The grid stands in where no cell gives a width, and the content where the grid has none
        // either.
        if (widths[column] <= 0)
            widths[column] = table.grid[column] > 0 ? table.grid[column] : content[column].preferred;
    }
    shareOutWhatSpansLack(demands, widths);
    return widths;
}

}  // namespace

void widenColumns(const Table& table, std::size_t firstRow, std::size_t endRow, const LayoutContext& context,
                  std::vector<ContentWidths>& columns) {
    // With every column given, the content has no say and needn't be measured.
    if (table.fixed && std::ranges::count(table.grid, 0) == 0) return;

    const CellBorders borders(table);
    std::vector<Demand> least, most;
    for (std::size_t row = firstRow; row < endRow; ++row) {
        for (const Cell& cell : table.rows[row].cells) {
            const Sides<Length> margins = borders.marginsOf({&cell, row});
            const Length beside = margins.left + margins.right + 2 * table.cellSpacing;
            const ContentWidths widths = widthsOfCell(cell, context);
            least.push_back({&cell, widths.minimum + beside});
            most.push_back({&cell, widths.preferred + beside});
        }
    }
    const auto widen = [&](Length ContentWidths::*width, const std::vector<Demand>& demands) {
        Widths widths;
        // Starting from the present widths, columns can only grow, and each batch adds to the
        // earlier ones.
        for (const ContentWidths& column : columns) widths.push_back(column.*width);
        takeWidestAlone(demands, widths);
        shareOutWhatSpansLack(demands, widths);
        for (std::size_t i = 0; i < widths.size(); ++i) columns[i].*width = widths[i];
    };
    widen(&ContentWidths::minimum, least);
    widen(&ContentWidths::preferred, most);
    // Spans are shared out in different proportions for the two, which can leave a preferred width
    // under the minimum.
    for (ContentWidths& column : columns) column.preferred = std::max(column.minimum, column.preferred);
}

std::vector<Length> columnWidths(const Table& table, const std::vector<ContentWidths>& content, const TableRoom& room) {
    const Length given = lengthOf(table.width, room.textWidth);
    const Length gridWidth = sumOf(table.grid);
    Widths widths = preferredWidths(table, content, given > 0 ? given : gridWidth > 0 ? gridWidth : room.available);
    if (table.fixed && (given > 0 || std::ranges::count(table.grid, 0) == 0)) {
        if (given > 0) scaleTo(given, widths);
        return widths;
    }

    Widths spare(widths.size());
    for (std::size_t i = 0; i < widths.size(); ++i) {
        widths[i] = std::max(widths[i], content[i].minimum);
        spare[i] = widths[i] - content[i].minimum;
    }
    const Length target = given > 0 ? given : room.available, excess = sumOf(widths) - target;
    if (excess > 0) {
        // With a target of 400, widths of 300 each and minimums of 250 and 100, the spare 50 and
        // 200 give up 40 and 160, which leaves 260 and 140.
        shareOut(-std::min(excess, sumOf(spare)), widths, spare);
        // Columns at their minimum may still reach past the target as far as the paper's edge;
        // only beyond it are the widest cut.
        cutWidest(std::max(target, room.toPaperEdge), widths);
    } else if (given > 0) {
        scaleTo(given, widths);
    }
    return widths;
}

}  // namespace folioport::layout
