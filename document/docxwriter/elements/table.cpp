/*
 * Writes a table as w:tbl with its properties, grid, rows and cells. A table may come in pieces:
 * the one with no rows before it opens the element and the one that doesn't go on closes it, so
 * the pieces must reach the same part in order. In a row, each cell and the merged ones behind it
 * become one w:tc.
 */
#include <algorithm>
#include <span>

#include "document/docxwriter/elements/RenderToOOX.h"
#include "document/docxwriter/package/Package.h"
#include "document/docxwriter/properties/properties.h"
#include "document/model/cells/tableFields.h"
#include "document/model/text/plainText.h"

namespace folioport::document {
namespace {

using Cells = std::span<const RtfTableCell>;

void appendWrapped(std::string& xml, std::string_view name, const std::string& content) {
    if (!content.empty())
        xml.append("<").append(name).append(">").append(content).append("</").append(name).append(">");
}

// One property for a cell and those that are merged with it.
RtfCellProperty mergedProperty(Cells cells) {
    // The span must not be empty. The first cell gives all but the sums and the right edge: grid
    // spans of 1, 2 and none add up to 1 + 2 + 1 = 4. The width is summed only if the first cell
    // has one.
    RtfCellProperty merged = *cells.front().Property;
    std::int64_t span = 0;
    std::int64_t width = 0;
    for (const RtfTableCell& cell : cells) {
        span += cell.Property->GridSpan.value_or(1);
        width += cell.Property->Width.value_or(0);
    }
    merged.GridSpan = span;
    if (merged.Width.has_value()) merged.Width = width;
    if (cells.back().Property->BorderRight.isSet()) merged.BorderRight = cells.back().Property->BorderRight;
    return merged;
}

void renderCell(Part& part, Cells cells) {
    const RtfDocument& document = part.package.document;
    const RtfTableCell& first = cells.front();
    part.xml += "<w:tc>";
    if (cells.size() == 1) {
        // unify gets a local copy of the handle, as the table is const. A merged cell has a
        // property made on the spot, so it is written directly.
        Shared<RtfCellProperty> property = first.Property;
        part.package.cells.unify(property);
        appendWrapped(part.xml, "w:tcPr", property.written([&](const RtfCellProperty& record) {
            return cellProperties(document, record);
        }));
        RenderToOOX(part, first.Items);
    } else {
        appendWrapped(part.xml, "w:tcPr", cellProperties(document, mergedProperty(cells)));
        // Hidden cells keep their text.
        const auto hasText = [](const RtfTableCell& cell) { return hasContent(cell.Items); };
        // A w:tc needs a block even when all its cells are blank; rendering the first gives at
        // least a paragraph. Otherwise blank cells add nothing.
        if (std::ranges::none_of(cells, hasText)) RenderToOOX(part, first.Items);
        for (const RtfTableCell& cell : cells)
            if (hasText(cell)) RenderToOOX(part, cell.Items);
    }
    part.xml += "</w:tc>";
}

void beginTable(Part& part, const RtfTable& table) {
    std::string& xml = part.xml;
    xml += "<w:tbl>";
    appendWrapped(xml, "w:tblPr", tableProperties(part.package.document, *table.Property));
    xml += "<w:tblGrid>";
    for (const std::int32_t width : table.Grid) {
        xml += "<w:gridCol";
        appendAttribute(xml, "w:w", width);
        xml += "/>";
    }
    xml += "</w:tblGrid>";
}

void renderRow(Part& part, const RtfTableRow& row, const RtfTableProperty& table) {
    part.xml += "<w:tr>";
    appendWrapped(part.xml, "w:tblPrEx", rowExceptions(part.package.document, *row.Property, table));
    appendWrapped(part.xml, "w:trPr",
                  row.Property.written([](const RtfRowProperty& record) { return rowProperties(record); }));
    const Cells cells = row.Cells;
    // Merged off, on, on, off gives spans of 3 and 1. The test starts behind the first cell, so a
    // row that begins with a merged cell still gets a w:tc for it.
    for (std::size_t first = 0; first < cells.size();) {
        std::size_t end = first + 1;
        while (end < cells.size() && cells[end].Property->Merged.isOn()) ++end;
        renderCell(part, cells.subspan(first, end - first));
        first = end;
    }
    part.xml += "</w:tr>";
}

}  // namespace

void RenderToOOX(Part& part, const RtfTable& table, const std::function<void()>& takeRow) {
    // A whole table without cells leaves no trace. A piece goes on, since it may have to open or
    // close the table.
    if (table.isWhole() && std::ranges::all_of(table.Rows, [](const RtfTableRow& row) { return row.Cells.empty(); }))
        return;
    if (table.RowsBefore == 0) beginTable(part, table);
    for (const RtfTableRow& row : table.Rows) {
        if (row.Cells.empty()) continue;
        renderRow(part, row, *table.Property);
        // The row is complete in part.xml here, while w:tbl is still open.
        if (takeRow) takeRow();
    }
    if (!table.GoesOn) part.xml += "</w:tbl>";
}

}  // namespace folioport::document
