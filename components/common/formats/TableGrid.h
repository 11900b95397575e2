#pragma once

#include <cstddef>
#include <vector>

namespace folioport::common {

/// Puts the cells of a book's or a page's table into columns, as their "colspan" and "rowspan" demand.
class TableGrid {
public:
    /// What a cell of the source asks for; less than 1 is 1.
    struct Span {
        int columns;
        int rows;
    };
    enum class Merge { none, begins, continues };
    struct Cell {
        int column;
        int columns;
        Merge merge = Merge::none;
        // The cells of the source's row that stand here: one, or none where a cell from above reaches down. The last
        // cell of a row that is too long takes in the rest.
        std::size_t first = 0;
        std::size_t count = 0;
    };
    using Row = std::vector<Cell>;  // empty when the source's row has no cells of its own

    /// `spareCells` is how many cells may still be made for "rowspan", which a few bytes can ask for by the thousand.
    TableGrid(const std::vector<std::vector<Span>>& rows, int& spareCells);

    int columns() const { return columns_; }
    const std::vector<Row>& rows() const { return rows_; }

private:
    std::vector<Row> rows_;
    int columns_ = 0;
};

}  // namespace folioport::common
