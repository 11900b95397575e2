#include "document/model/cells/RtfTable.h"

#include <algorithm>

#include "document/model/RtfDocument.h"

namespace folioport::document {
namespace {

// Where the cells of a row end, counted from the left edge of the table.
struct RowEdges {
    std::int64_t before = 0;
    std::vector<std::int64_t> cells;
    std::int64_t after = 0;
};

RowEdges edgesOf(const RtfTableRow& row, std::int64_t textWidth) {
    RowEdges edges;
    edges.before = std::max<std::int64_t>(twips(row.Property->WidthBefore, row.Property->WidthBeforeUnit), 0);
    // The place from which RTF measures the cells, as seen from the left edge of the table.
    const std::int64_t origin = edges.before - row.Property->LeftEdge.value_or(0);
    std::int64_t edge = edges.before;
    std::int64_t width = std::max<std::int64_t>(textWidth / std::max<std::int64_t>(std::ssize(row.Cells), 1), 1);
    const auto hasEdge = [](const RtfTableCell& cell) { return cell.Property->RightEdge.has_value(); };
    auto next = std::ranges::find_if(row.Cells, hasEdge);
    for (auto cell = row.Cells.begin(); cell != row.Cells.end(); ++cell) {
        if (next < cell) next = std::find_if(cell, row.Cells.end(), hasEdge);
        // Cells without an edge share the room up to the next edge; behind the last edge they are as wide as their
        // neighbour.
        if (next != row.Cells.end()) width = (*next->Property->RightEdge + origin - edge) / (next - cell + 1);
        width = std::max<std::int64_t>(width, 1);
        edge += width;
        edges.cells.push_back(edge);
    }
    if (const std::int64_t after = twips(row.Property->WidthAfter, row.Property->WidthAfterUnit); after > 0)
        edges.after = edge + after;
    return edges;
}

// Older files say only by a row's own left edge that it begins further right than the table.
void findGapsBeforeRows(RtfTable& table) {
    constexpr std::int64_t smallestGap = 20;
    if (table.Rows.empty()) return;
    const auto edgeOf = [](const RtfTableRow& row) { return row.Property->LeftEdge.value_or(0); };
    const std::int64_t left = edgeOf(*std::ranges::min_element(table.Rows, {}, edgeOf));
    for (RtfTableRow& row : table.Rows) {
        const std::int64_t gap = edgeOf(row) - left;
        if (gap < smallestGap || row.Property->WidthBefore.has_value()) continue;
        row.Property.edit().WidthBefore = gap;
        row.Property.edit().WidthBeforeUnit = TableUnit::Twips;
    }
    // The table has its properties from one of the rows.
    if (table.Property->LeftEdge.value_or(left) != left) table.Property.edit().LeftEdge = left;
}

}  // namespace

void RtfTable::CalculateGrid(std::int64_t textWidth) {
    findGapsBeforeRows(*this);
    std::vector<RowEdges> rows;
    std::vector<std::int64_t> columns;  // right edges, each once
    for (const RtfTableRow& row : Rows) {
        const RowEdges& edges = rows.emplace_back(edgesOf(row, textWidth));
        columns.insert(columns.end(), edges.cells.begin(), edges.cells.end());
        if (edges.before > 0) columns.push_back(edges.before);
        if (edges.after > 0) columns.push_back(edges.after);
    }
    std::ranges::sort(columns);
    columns.erase(std::unique(columns.begin(), columns.end()), columns.end());

    const auto columnsUpTo = [&columns](std::int64_t edge) {
        return std::ranges::lower_bound(columns, edge) - columns.begin() + 1;
    };
    for (std::size_t i = 0; i < rows.size(); ++i) {
        const RowEdges& edges = rows[i];
        std::ptrdiff_t used = 0;
        std::int64_t left = 0;
        if (edges.before > 0) {
            used = columnsUpTo(edges.before);
            left = edges.before;
            Rows[i].Property.edit().GridBefore = used;
        }
        for (std::size_t j = 0; j < edges.cells.size(); ++j) {
            const std::ptrdiff_t end = columnsUpTo(edges.cells[j]);
            RtfCellProperty& cell = Rows[i].Cells[j].Property.edit();
            cell.GridSpan = end - used;
            // A width in percent stays.
            if (cell.WidthUnit != Number(TableUnit::FiftiethsOfPercent) || !cell.Width.has_value()) {
                cell.Width = edges.cells[j] - left;
                cell.WidthUnit = TableUnit::Twips;
            }
            // Neighbours in a column are mostly alike, and share their record again.
            if (i > 0 && j < Rows[i - 1].Cells.size() && Rows[i - 1].Cells[j].Property == Rows[i].Cells[j].Property)
                Rows[i].Cells[j].Property = Rows[i - 1].Cells[j].Property;
            used = end;
            left = edges.cells[j];
        }
        if (edges.after > 0) Rows[i].Property.edit().GridAfter = columnsUpTo(edges.after) - used;
    }

    Grid.clear();
    std::int64_t left = 0;
    for (const std::int64_t edge : columns) {
        Grid.push_back(static_cast<std::int32_t>(*Number(edge - left)));
        left = edge;
    }
}

}  // namespace folioport::document
