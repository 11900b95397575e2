#include "components/fb2/TableGrid.h"

#include <algorithm>
#include <array>

#include "components/fb2/elements.h"
#include "platform/text/numbers.h"

namespace folioport::fb2 {

namespace {

constexpr int maximumColumns = 63;  // of word processors

int spanOf(pugi::xml_node cell, std::string_view name) {
    return std::max(1, leadingNumber(GetAttributeByLocalName(cell, name).value()));
}

}  // namespace

TableGrid::TableGrid(pugi::xml_node table, int& spareCells) {
    /// What is left of a cell from above that begins in a column.
    struct Above {
        int rows = 0;
        int columns = 0;
    };
    std::array<Above, maximumColumns> above;
    int rowsBelow = static_cast<int>(std::ranges::count_if(table.children(), isContent));

    for (const pugi::xml_node row : table.children()) {
        if (!isContent(row)) continue;
        --rowsBelow;
        std::vector<Cell> cells;
        int column = 0;
        const auto passCellsFromAbove = [&] {
            while (column < maximumColumns && above[column].rows > 0) {
                --above[column].rows;
                cells.push_back({column, above[column].columns, Document::Merge::continues});
                column += above[column].columns;
            }
        };

        // Text that stands directly in the table is a row of one cell.
        const pugi::xml_node end = isText(row) ? row.next_sibling() : pugi::xml_node();
        bool isEmpty = true;
        for (pugi::xml_node cell = isText(row) ? row : row.first_child(); cell != end; cell = cell.next_sibling()) {
            if (!isContent(cell)) continue;
            isEmpty = false;
            passCellsFromAbove();
            if (column == maximumColumns) {
                Cell& last = cells.back();
                if (!last.first) {
                    above[last.column].rows = 0;
                    last.merge = Document::Merge::none;
                    last.first = cell;
                }
                last.end = cell.next_sibling();
                continue;
            }
            const int wanted = spanOf(cell, "colspan");
            int columns = 1;
            while (columns < wanted && column + columns < maximumColumns && above[column + columns].rows == 0)
                ++columns;
            const int rows = std::min({spanOf(cell, "rowspan"), rowsBelow + 1, spareCells + 1});
            spareCells -= rows - 1;
            if (rows > 1) above[column] = {rows - 1, columns};
            cells.push_back({column, columns, rows > 1 ? Document::Merge::begins : Document::Merge::none, cell,
                             cell.next_sibling()});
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
        if (isEmpty) cells.clear();
        rows_.push_back({row, std::move(cells)});
    }
    for (Row& row : rows_) {
        for (Cell& cell : row.cells) cell.columns = std::min(cell.columns, columns_ - cell.column);
    }
}

}  // namespace folioport::fb2
