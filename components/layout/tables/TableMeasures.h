#pragma once

#include <map>

#include "components/layout/flow/flowBlocks.h"
#include "components/layout/tables/CellGrid.h"
#include "components/layout/tables/columnWidths.h"

namespace folioport::layout {

/// Keeps the widths of tables and the boxes of cells, without which nesting would cost 2 to the power of its depth, and
/// each page of a long table as much as all of it.
class TableMeasures {
public:
    struct Measured {
        CellGrid grid;
        std::vector<ContentWidths> content;
        std::map<TableRoom, std::vector<Length>> widths;
        bool used = true;  // on this page
    };

    /// These hold until the page ends.
    const CellGrid& gridOf(const Table& table, const LayoutContext& context) { return measured(table, context).grid; }
    const std::vector<Length>& widthsOf(const Table& table, const TableRoom& room, const LayoutContext& context);

    /// As flowBlocks() for the blocks of a cell.
    Flowed flowCell(const Cell& cell, const BreakToken& from, const Space& space, const LayoutContext& context);

    /// Called after each page: lets go of what the next one can't use.
    void endPage();

private:
    Measured& measured(const Table& table, const LayoutContext& context);

    std::map<const Table*, Measured> tables_;
    std::map<std::pair<const Cell*, Length>, Flowed> wholeCells_;  // by their width
};

}  // namespace folioport::layout
