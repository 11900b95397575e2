#pragma once

#include <memory>
#include <optional>
#include <pugixml.hpp>
#include <vector>

#include "components/common/formats/TableGrid.h"
#include "components/html/css/ComputedStyle.h"

namespace folioport::html {

struct Reading;

/// The elements of a table that are seen, sorted by what they are.
struct TableParts {
    struct Cell {
        pugi::xml_node element;
        const ComputedStyle* style;
        int columns = 0;              // of a cell round the element; 0 for one that is the element
        std::optional<Color> ground;  // of the element, which fills the cell
        Length width = automatic;     // of the element; the rest of the cell stays empty
    };
    struct Row {
        pugi::xml_node element;
        const ComputedStyle* style;  // the table's or the group's for cells that stand in no row
        std::vector<Cell> cells;
        bool isHeader = false;
        int rowsToGroupEnd = 0;  // with this one
    };

    pugi::xml_node element;
    const ComputedStyle* style;
    std::vector<Row> rows;  // those of the head first, those of the foot last
    std::vector<Length> columnWidths;
    Float floating = Float::none;        // beside the text that follows
    std::vector<float> columnShares;     // of the room that the widths leave; with them the table takes all of it
    std::vector<pugi::xml_node> others;  // captions and what belongs to no cell; they come before the table
};

/// Null for an element that is no table, or one without cells.
std::unique_ptr<TableParts> tablePartsOf(pugi::xml_node element, const ComputedStyle& style, Reading& reading);
/// Where the cells stand; `spareCells` as in TableGrid.
common::TableGrid gridOf(const TableParts& table, int& spareCells);
/// A table whose only cell is that block.
std::unique_ptr<TableParts> singleCellOf(pugi::xml_node block, const ComputedStyle& style, Length width);

}  // namespace folioport::html
