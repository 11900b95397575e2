#include "components/docxrenderer/tables/cutIntoCells.h"

namespace folioport::docxrenderer {
namespace {

Border borderAlong(const GridLines& lines, std::size_t line, std::size_t firstEdge, std::size_t endEdge) {
    Border border = lines.border(line, firstEdge);
    for (std::size_t edge = firstEdge; edge < endEdge; ++edge) border.hasGaps |= !lines.isRuled(line, edge);
    return border;
}

/// Makes each cell as wide, and then as high, as no border forbids.
class CellCutter {
public:
    CellCutter(const GridLines& level, const GridLines& upright)
        : level_(level), upright_(upright), firstFreeRow_(upright.gapCount()) {}

    std::vector<Cell> cut() {
        std::vector<Cell> cells;
        for (std::size_t row = 0; row < level_.gapCount(); ++row) {
            for (std::size_t column = 0; column < upright_.gapCount(); ++column) {
                if (firstFreeRow_[column] <= row) cells.push_back(cellFrom(row, column));
            }
        }
        return cells;
    }

private:
    Cell cellFrom(std::size_t row, std::size_t column) {
        std::size_t endColumn = column + 1, endRow = row + 1;
        while (endColumn < upright_.gapCount() && firstFreeRow_[endColumn] <= row && !upright_.isRuled(endColumn, row))
            ++endColumn;
        while (endRow < level_.gapCount() && goesOnInto(endRow, column, endColumn)) ++endRow;
        std::fill(firstFreeRow_.begin() + column, firstFreeRow_.begin() + endColumn, endRow);
        return {.row = row,
                .column = column,
                .rowSpan = endRow - row,
                .columnSpan = endColumn - column,
                .box = graphics::Box::between({upright_.places()[column], level_.places()[row]},
                                              {upright_.places()[endColumn], level_.places()[endRow]}),
                .left = borderAlong(upright_, column, row, endRow),
                .top = borderAlong(level_, row, column, endColumn),
                .right = borderAlong(upright_, endColumn, row, endRow),
                .bottom = borderAlong(level_, endRow, column, endColumn)};
    }

    bool goesOnInto(std::size_t row, std::size_t firstColumn, std::size_t endColumn) const {
        for (std::size_t column = firstColumn; column < endColumn; ++column) {
            if (level_.isRuled(row, column) || (column > firstColumn && upright_.isRuled(column, row))) return false;
        }
        return true;
    }

    const GridLines& level_;
    const GridLines& upright_;
    std::vector<std::size_t> firstFreeRow_;  // of each column
};

/// Answers the lines at which cells begin, and the last one; the cells then count in those.
std::vector<double> keepPartingLines(const std::vector<double>& lines, std::vector<Cell>& cells,
                                     std::size_t Cell::*start, std::size_t Cell::*span) {
    std::vector<bool> isKept(lines.size());
    isKept.back() = true;
    for (const Cell& cell : cells) isKept[cell.*start] = true;

    std::vector<double> kept;
    std::vector<std::size_t> newNumbers;
    for (std::size_t line = 0; line < lines.size(); ++line) {
        newNumbers.push_back(kept.size());
        if (isKept[line]) kept.push_back(lines[line]);
    }
    for (Cell& cell : cells) {
        cell.*span = newNumbers[cell.*start + cell.*span] - newNumbers[cell.*start];
        cell.*start = newNumbers[cell.*start];
    }
    return kept;
}

}  // namespace

Table cutIntoCells(const GridLines& level, const GridLines& upright) {
    Table table{.cells = CellCutter(level, upright).cut()};
    table.columnLines = keepPartingLines(upright.places(), table.cells, &Cell::column, &Cell::columnSpan);
    table.rowLines = keepPartingLines(level.places(), table.cells, &Cell::row, &Cell::rowSpan);
    return table;
}

}  // namespace folioport::docxrenderer
