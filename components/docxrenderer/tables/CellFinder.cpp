#include "components/docxrenderer/tables/CellFinder.h"

namespace folioport::docxrenderer {
namespace {

std::size_t gapAt(const std::vector<double>& lines, double place) {
    return std::upper_bound(lines.begin() + 1, lines.end() - 1, place) - (lines.begin() + 1);
}

}  // namespace

CellFinder::CellFinder(const Table& table)
    : table_(table), columnCount_(table.columnLines.size() - 1), cells_(columnCount_ * (table.rowLines.size() - 1)) {
    for (std::size_t number = 0; number < table.cells.size(); ++number) {
        const Cell& cell = table.cells[number];
        for (std::size_t row = cell.row; row < cell.row + cell.rowSpan; ++row)
            std::fill_n(&cells_[row * columnCount_ + cell.column], cell.columnSpan, number);
    }
}

std::size_t CellFinder::cellAt(graphics::Point place) const {
    return cells_[gapAt(table_.rowLines, place.y) * columnCount_ + gapAt(table_.columnLines, place.x)];
}

std::vector<std::size_t> CellFinder::cellsIn(const graphics::Box& box) const {
    const std::size_t top = gapAt(table_.rowLines, box.y), bottom = gapAt(table_.rowLines, box.bottom());
    const std::size_t left = gapAt(table_.columnLines, box.x), right = gapAt(table_.columnLines, box.right());
    std::vector<std::size_t> found;
    for (std::size_t row = top; row <= bottom; ++row) {
        for (std::size_t column = left; column <= right; ++column) {
            const std::size_t number = cells_[row * columnCount_ + column];
            const Cell& cell = table_.cells[number];
            if (row == std::max(top, cell.row) && column == std::max(left, cell.column)) found.push_back(number);
        }
    }
    return found;
}

}  // namespace folioport::docxrenderer
