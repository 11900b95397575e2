#include "components/docxrenderer/tables/partRows.h"

#include <algorithm>
#include <limits>
#include <span>

namespace folioport::docxrenderer {
namespace {

/// Between the rows that were drawn one after the other in these cells, if several have words in more than one cell.
std::vector<double> findCuts(std::span<const Cell> cells, const DrawnRows& drawn) {
    std::uint32_t first = std::numeric_limits<std::uint32_t>::max(), last = 0;
    for (const Cell& cell : cells) {
        if (cell.rowSpan > 1 || !cell.tables.empty()) return {};
        for (const std::uint32_t glyph : cell.glyphs) {
            first = std::min(first, glyph);
            last = std::max(last, glyph);
        }
    }
    const auto firstGlyph = [](const DrawnRow& row) { return row.words.front().first; };
    const auto begin = std::ranges::lower_bound(drawn.rows, first, {}, firstGlyph);
    const auto end = std::ranges::upper_bound(drawn.rows, last, {}, firstGlyph);
    std::vector<double> cuts;
    int rows = 0;
    for (auto row = begin; row < end; ++row) {
        const auto count = std::ranges::count_if(cells, [&](const Cell& cell) {
            return std::ranges::any_of(row->words,
                                       [&](const DrawnWords& words) { return cell.box.contains(words.box.centre()); });
        });
        if (count == 0 || (row != begin && !row->followsLast)) return {};
        rows += count > 1;
        if (row != begin) cuts.push_back(((row - 1)->box.bottom() + row->box.y) / 2);
    }
    return rows > 1 ? cuts : std::vector<double>();
}

/// What lies between two lines.
Cell partOf(const Cell& cell, const DrawnPage& page, double top, double bottom) {
    Cell part = cell;
    part.box = graphics::Box::between({cell.box.x, top}, {cell.box.right(), bottom});
    const bool isFirst = top <= cell.box.y, isLast = bottom >= cell.box.bottom();
    if (!isFirst) part.top = {};
    if (!isLast) part.bottom = {};
    std::erase_if(part.glyphs, [&](std::uint32_t number) {
        const double y = page.glyphs[number].y;
        return (!isFirst && y < top) || (!isLast && y >= bottom);
    });
    return part;
}

}  // namespace

void partRows(Table& table, const DrawnPage& page, const DrawnRows& drawn) {
    const auto cellsOf = [&](std::size_t row) {
        const auto cells = std::ranges::equal_range(table.cells, row, {}, &Cell::row);
        return std::span<const Cell>(cells.begin(), cells.end());
    };
    std::vector<std::vector<double>> cuts;
    std::vector<std::size_t> newRows{0};  // in which the old ones begin
    for (std::size_t row = 0; row + 1 < table.rowLines.size(); ++row) {
        cuts.push_back(findCuts(cellsOf(row), drawn));
        newRows.push_back(newRows.back() + cuts.back().size() + 1);
    }
    // Else the lines of a cell may have been drawn with those beside them.
    const std::size_t uncut = std::ranges::count(cuts, true, &std::vector<double>::empty);
    if (newRows.back() - uncut < std::max(threshold::fewestPartedRows, uncut)) return;

    std::vector<Cell> cells;
    std::vector<double> lines{table.rowLines.front()};
    for (std::size_t row = 0; row < cuts.size(); ++row) {
        cuts[row].push_back(table.rowLines[row + 1]);
        for (const double bottom : cuts[row]) {
            for (const Cell& cell : cellsOf(row)) {
                cells.push_back(cuts[row].size() > 1 ? partOf(cell, page, lines.back(), bottom) : cell);
                cells.back().row = lines.size() - 1;
                cells.back().rowSpan = newRows[row + cell.rowSpan] - newRows[row];
                if (cuts[row].size() > 1) cells.back().rowSpan = 1;
            }
            lines.push_back(bottom);
        }
    }
    table.cells = std::move(cells);
    table.rowLines = std::move(lines);
}

}  // namespace folioport::docxrenderer
