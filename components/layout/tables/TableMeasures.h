#pragma once

#include <map>

#include "components/layout/flow/flowBlocks.h"
#include "components/layout/tables/columnWidths.h"

namespace folioport::layout {

/// Keeps the widths of tables and the boxes of cells, without which nesting would cost 2 to the power of its depth, and
/// each page of a long table as much as all of it.
class TableMeasures {
public:
    /// Those of the columns where a space begins with this row. They hold until the page ends.
    const std::vector<Length>& widthsOf(const Table& table, std::size_t row, const TableRoom& room,
                                        const LayoutContext& context);

    /// As flowBlocks() for the blocks of a cell.
    Flowed flowCell(const Cell& cell, const BreakToken& from, const Space& space, const LayoutContext& context);

    /// Called after each page: lets go of what the next one can't use.
    void endPage();

private:
    /// What the columns need from a row on.
    struct Stage {
        std::size_t firstRow = 0;
        std::vector<ContentWidths> content;
        std::map<TableRoom, std::vector<Length>> widths;
    };
    struct Measured {
        std::vector<Stage> stages;
        std::size_t rows = 0;
        bool used = true;  // on this page
    };

    Stage& stageAt(const Table& table, std::size_t row, const LayoutContext& context);

    std::map<const Table*, Measured> tables_;
    std::map<std::pair<const Cell*, Length>, Flowed> wholeCells_;  // by their width
};

}  // namespace folioport::layout
