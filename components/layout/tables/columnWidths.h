#pragma once

#include "components/layout/LayoutContext.h"

namespace folioport::layout {

/// Adds what the content of some rows needs of each column, cell margins included; nothing in a table with fixed
/// columns.
void widenColumns(const Table& table, std::size_t firstRow, std::size_t endRow, const LayoutContext& context,
                  std::vector<ContentWidths>& columns);

struct TableRoom {
    Length textWidth = 0;  // what percentages refer to
    Length available = 0;  // for a table without a width of its own
    Length toPaperEdge = 0;

    auto operator<=>(const TableRoom&) const = default;
};

std::vector<Length> columnWidths(const Table& table, const std::vector<ContentWidths>& content, const TableRoom& room);

}  // namespace folioport::layout
