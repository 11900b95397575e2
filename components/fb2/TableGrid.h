#pragma once

#include <pugixml.hpp>
#include <vector>

#include "components/fb2/Document.h"

namespace folioport::fb2 {

/// Puts the cells of a book's table into columns, as their "colspan" and "rowspan" demand.
class TableGrid {
public:
    struct Cell {
        int column;
        int columns;
        Document::Merge merge = Document::Merge::none;
        // The book's cells that stand here, from the first to before the end: one, or none where a cell from above
        // reaches down. The last cell of a row that is too long takes in the rest.
        pugi::xml_node first;
        pugi::xml_node end;
    };
    struct Row {
        pugi::xml_node node;
        std::vector<Cell> cells;  // empty when the book's row has none of its own
    };

    /// `spareCells` is how many cells may still be made for "rowspan", which a few bytes can ask for by the thousand.
    TableGrid(pugi::xml_node table, int& spareCells);

    int columns() const { return columns_; }
    const std::vector<Row>& rows() const { return rows_; }

private:
    std::vector<Row> rows_;
    int columns_ = 0;
};

}  // namespace folioport::fb2
