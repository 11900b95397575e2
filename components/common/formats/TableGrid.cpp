#include "components/common/formats/TableGrid.h"

#include <algorithm>
#include <array>

namespace folioport::common {

TableGrid::TableGrid(const std::vector<std::vector<Span>>& rows, int& spareCells) {
    constexpr int maximumColumns = 63;  // of word processors
    /// What is left of a cell from above that begins in a column.
    struct Above {
        int rows = 0;
        int columns = 0;
    };
    std::array<Above, maximumColumns> above;
    int rowsBelow = static_cast<int>(rows.size());

    for (const std::vector<Span>& spans : rows) {
        --rowsBelow;
        Row cells;
        int column = 0;
        const auto passCellsFromAbove = [&] {
            while (column < maximumColumns && above[column].rows > 0) {
                --above[column].rows;
                cells.push_back({column, above[column].columns, Merge::continues});
                column += above[column].columns;
            }
        };

        for (std::size_t index = 0; index < spans.size(); ++index) {
            passCellsFromAbove();
            if (column == maximumColumns) {
                Cell& last = cells.back();
                if (last.count++ == 0) {
                    above[last.column].rows = 0;
                    last.merge = Merge::none;
                    last.first = index;
                }
                continue;
            }
            const int wanted = spans[index].columns;
            int columns = 1;
            while (columns < wanted && column + columns < maximumColumns && above[column + columns].rows == 0)
                ++columns;
            const int height = std::clamp(spans[index].rows, 1, std::min(rowsBelow, spareCells) + 1);
            spareCells -= height - 1;
            if (height > 1) above[column] = {height - 1, columns};
            cells.push_back({column, columns, height > 1 ? Merge::begins : Merge::none, index, 1});
            // A span that no table can hold reaches to the end of this one, however wide the other cells make it.
            columns_ = std::max(columns_, column + (wanted > maximumColumns - column ? 1 : columns));
            column += columns;
        }
        for (int next = column; next < maximumColumns; next = std::max(next + 1, column)) {
            if (above[next].rows == 0) continue;
            if (next > column) cells.push_back({column, next - column});
            column = next;
            passCellsFromAbove();
        }
        if (spans.empty()) cells.clear();
        rows_.push_back(std::move(cells));
    }
    for (Row& row : rows_) {
        for (Cell& cell : row) cell.columns = std::min(cell.columns, columns_ - cell.column);
    }
}

}  // namespace folioport::common
