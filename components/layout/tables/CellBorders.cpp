/*
 * Finds the border for each edge of a table's grid. Where cells touch, the borders of both
 * neighbours compete and the table's own line fills in when neither has one; with cell spacing, a
 * cell keeps its own lines above. The margins of cells and the widest line of a row are derived
 * from these answers. Rows and columns are unsigned, and the one before the first is written as 0
 * - 1, which wraps to the largest value and has to count as a place without a cell.
 */
#include "components/layout/tables/CellBorders.h"

#include <algorithm>

namespace folioport::layout {
namespace {

// The middle byte counts double and the outer two alike, so the sum runs from 0 to 1020. 0x0000FF
// gives 255 and 0x00FF00 gives 510, so of two equally wide lines the first wins.
int brightnessOf(Color color) { return (color & 0xFF) + 2 * (color >> 8 & 0xFF) + (color >> 16 & 0xFF); }

Border winnerOf(const std::optional<Border>& one, const std::optional<Border>& other, const Border& ofTable) {
    // A border that a cell has goes before the table's even if its width is 0. In a full tie
    // further down, `one` wins, the upper or left cell.
    if (!one || !other) return one.value_or(other.value_or(ofTable));
    if (one->width != other->width) return one->width > other->width ? *one : *other;
    return brightnessOf(one->color) <= brightnessOf(other->color) ? *one : *other;
}

std::optional<Border> sideOf(const Cell* cell, std::optional<Border> Sides<std::optional<Border>>::*side) {
    return cell ? cell->style->borders.*side : std::nullopt;
}

using OwnSides = Sides<std::optional<Border>>;

}  // namespace

Border CellBorders::between(std::size_t upperRow, std::size_t lowerRow, std::size_t column, std::size_t ownRow) const {
    const Cell *upper = table_.cellAt(upperRow, column), *lower = table_.cellAt(lowerRow, column);
    // The same merged cell on both sides, or no cell on either.
    if (upper == lower) return {};
    const TableBorders& lines = *table_.rows[ownRow].borders;
    // Above the first row, `upperRow` has wrapped and is no less than the number of rows.
    const Border& ofTable = upperRow >= table_.rows.size()   ? lines.outer.top
                            : lowerRow == table_.rows.size() ? lines.outer.bottom
                                                             : lines.betweenRows;
    return winnerOf(sideOf(upper, &OwnSides::bottom), sideOf(lower, &OwnSides::top), ofTable);
}

Border CellBorders::above(std::size_t row, std::size_t column) const {
    const PlacedCell* entry = table_.placedAt(row, column);
    if (!hasSpacing() || !entry) return between(row - 1, row, column, row);
    // A merged cell shows its line above in its first row alone.
    return entry->firstRow == row ? around(*entry).top : Border();
}

Border CellBorders::below(std::size_t row, std::size_t column) const {
    return hasSpacing() ? table_.rows[row].borders->outer.bottom : between(row, row + 1, column, row);
}

Border CellBorders::before(std::size_t row, std::size_t column) const {
    const Cell *left = table_.cellAt(row, column - 1), *right = table_.cellAt(row, column);
    const TableBorders& lines = *table_.rows[row].borders;
    const Border& ofTable = !left ? lines.outer.left : !right ? lines.outer.right : lines.betweenColumns;
    return winnerOf(sideOf(left, &OwnSides::right), sideOf(right, &OwnSides::left), ofTable);
}

Sides<Border> CellBorders::around(const PlacedCell& entry) const {
    // The table's inner lines stand in for missing ones even at the table's edge.
    const TableBorders& lines = *table_.rows[entry.firstRow].borders;
    const OwnSides& own = entry.cell->style->borders;
    return {own.top.value_or(lines.betweenRows), own.right.value_or(lines.betweenColumns),
            own.bottom.value_or(lines.betweenRows), own.left.value_or(lines.betweenColumns)};
}

Sides<Length> CellBorders::marginsOf(const PlacedCell& entry) const {
    const Cell& cell = *entry.cell;
    Sides<Length> margins = cell.style->margins;
    if (hasSpacing()) {
        const Sides<Border> own = around(entry);
        return {margins.top, std::max(margins.right, own.right.width), margins.bottom + own.bottom.width,
                std::max(margins.left, own.left.width)};
    }
    margins.left = std::max(margins.left, before(entry.firstRow, cell.column).width / 2);
    margins.right = std::max(margins.right, before(entry.firstRow, cell.column + cell.columnSpan).width / 2);
    return margins;
}

std::size_t CellBorders::nextEdge(std::size_t row, std::size_t column) const {
    // If cells end at 2 and 4 in one row and at 3 in the next, the edges are 2, 3 and 4. The loops
    // below need a result beyond `column` to come to an end.
    return std::min(table_.endAt(row, column), table_.endAt(row + 1, column));
}

Length CellBorders::widestAbove(std::size_t row) const {
    Length widest = 0;
    // For row 0 the row before wraps, and nextEdge's row + 1 leads back to 0.
    for (std::size_t column = 0; column < table_.grid.size(); column = nextEdge(row - 1, column))
        widest = std::max(widest, above(row, column).width);
    return widest;
}

Length CellBorders::widestBelow(std::size_t row) const {
    Length widest = 0;
    for (std::size_t column = 0; column < table_.grid.size(); column = nextEdge(row, column))
        widest = std::max(widest, below(row, column).width);
    return widest;
}

}  // namespace folioport::layout
