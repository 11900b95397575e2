#pragma once

#include "components/layout/LayoutContext.h"
#include "components/layout/tables/CellGrid.h"

namespace folioport::layout {

/// What the content of each column needs, cell margins included; nothing in a table with fixed columns.
std::vector<ContentWidths> measureColumns(const Table& table, const CellGrid& grid, const LayoutContext& context);

struct TableRoom {
    Length textWidth = 0;  // what percentages refer to
    Length available = 0;  // for a table without a width of its own
    Length toPaperEdge = 0;

    auto operator<=>(const TableRoom&) const = default;
};

std::vector<Length> columnWidths(const Table& table, const std::vector<ContentWidths>& content, const TableRoom& room);

}  // namespace folioport::layout
