#include "components/docxrenderer/writing/tableOf.h"

#include <algorithm>

#include "components/docxrenderer/writing/twips.h"

namespace folioport::docxrenderer {

using namespace document;

namespace {

/// Documents hold it in eighths of a point.
std::int64_t widthOf(const Border& border) {
    constexpr double thinnest = 0.25, thickest = 12;
    if (border.width == 0) return 0;
    return (std::llround(std::clamp(border.width, thinnest, thickest) * 8) * twipsPerPoint + 7) / 8;
}

RtfBorder borderOf(const Border& border, TextWriter& text) {
    if (border.width == 0) return {};
    return {.Kind = RtfBorder::Single, .Width = widthOf(border), .Color = text.colorOf(border.color)};
}

/// Of each row, without the widest border above it: Word adds that to the height that a row asks for.
std::vector<std::int64_t> heightsOfRows(const Table& table) {
    std::vector<std::int64_t> borders(table.rowLines.size());
    for (const Cell& cell : table.cells) {
        std::int64_t &above = borders[cell.row], &below = borders[cell.row + cell.rowSpan];
        above = std::max(above, widthOf(cell.top));
        below = std::max(below, widthOf(cell.bottom));
    }
    std::vector<std::int64_t> heights;
    std::int64_t top = inTwips(table.rowLines[0]) - borders[0] / 2;
    for (std::size_t next = 1; next < borders.size(); ++next) {
        const std::int64_t inside = top + borders[next - 1];
        top = std::max(inside + 1, inTwips(table.rowLines[next]) - borders[next] / 2);
        heights.push_back(top - inside);
    }
    return heights;
}

RtfCellProperty cellProperty(const Cell& cell, double margin, TextWriter& text) {
    RtfCellProperty property;
    property.MarginLeft = property.MarginRight = inTwips(margin);
    property.MarginLeftUnit = property.MarginRightUnit = TableUnit::Twips;
    property.Width = inTwips(cell.box.right()) - inTwips(cell.box.x);
    property.WidthUnit = TableUnit::Twips;
    if (cell.columnSpan > 1) property.GridSpan = cell.columnSpan;
    property.BorderLeft = borderOf(cell.left, text);
    property.BorderTop = borderOf(cell.top, text);
    property.BorderRight = borderOf(cell.right, text);
    property.BorderBottom = borderOf(cell.bottom, text);
    if (cell.shading) property.Shading = {.Value = 0, .BackColor = text.colorOf(*cell.shading)};
    return property;
}

/// Some word processors take the border above a row from the height that the row asks for, but none from its content.
/// So the highest cell reaches the end of the row.
void fillHeight(RtfTableRow& row, std::int64_t contentHeight) {
    const std::int64_t room = *row.Property->Height - contentHeight;
    if (contentHeight == 0 || room <= 0) return;
    for (RtfTableCell& cell : row.Cells) {
        if (cell.Property->TextFlow.has_value() || cell.Property->VMergeFirst.isOn() || cell.Property->VMerged.isOn())
            continue;
        cell.Property.edit().MarginBottom = room;
        cell.Property.edit().MarginBottomUnit = TableUnit::Twips;
    }
}

/// The margins are left to the cells: word processors differ in whether those of a table move it to the left.
RtfTableProperty tableProperty(const TableBlock& block, Extent area) {
    const graphics::Box box = block.table->box();
    RtfTableProperty property;
    if (block.rightToLeft) property.RightToLeft = 1;
    property.Indent = block.rightToLeft ? inTwips(area.right - box.right()) : inTwips(box.x - area.left);
    property.Width = inTwips(box.right()) - inTwips(box.x);
    property.MarginLeft = property.MarginRight = 0;
    property.IndentUnit = property.WidthUnit = property.MarginLeftUnit = property.MarginRightUnit = TableUnit::Twips;
    return property;
}

Number textFlowOf(const Block& block) {
    const auto* paragraph = std::get_if<Paragraph>(&block.content);
    if (!paragraph || paragraph->lines.front().kind != Line::turned) return {};
    const long angle = std::lround(paragraph->lines.front().angle);
    return angle == 90    ? Number(RtfCellProperty::DownLeftwards)
           : angle == 270 ? Number(RtfCellProperty::UpRightwards)
                          : Number();
}

}  // namespace

RtfTable tableOf(const TableBlock& block, Extent area, TextWriter& text, const CellFiller& fill) {
    const Table& source = *block.table;
    RtfTable table{.Property = tableProperty(block, area)};
    for (std::size_t i = 1; i < source.columnLines.size(); ++i)
        table.Grid.push_back(
            static_cast<std::int32_t>(inTwips(source.columnLines[i]) - inTwips(source.columnLines[i - 1])));

    std::vector<const Cell*> above(table.Grid.size());  // the last cell that began in each column
    const Column nothing;
    const std::vector<std::int64_t> heights = heightsOfRows(source);
    auto next = source.cells.begin();
    for (std::size_t number = 0; number < heights.size(); ++number) {
        RtfTableRow& row = table.Rows.emplace_back();
        row.Property.edit().Height = heights[number];
        std::int64_t contentHeight = 0;
        for (std::size_t column = 0; column < above.size(); column += above[column]->columnSpan) {
            const bool begins = next != source.cells.end() && next->row == number && next->column == column;
            if (begins) above[column] = &*next++;
            const Cell& cell = *above[column];
            const Column& content = block.cells[&cell - source.cells.data()];
            RtfCellProperty property = cellProperty(cell, block.cellMargin, text);
            property.TextFlow = textFlowOf(content.blocks);
            if (cell.rowSpan > 1) (begins ? property.VMergeFirst : property.VMerged) = 1;
            CellContent filled = fill(cell, begins ? content : nothing);
            if (cell.rowSpan == 1) contentHeight = std::max(contentHeight, filled.height);
            row.Cells.push_back({std::move(filled.items), std::move(property)});
        }
        fillHeight(row, contentHeight);
        if (block.rightToLeft) std::ranges::reverse(row.Cells);
    }
    if (block.rightToLeft) std::ranges::reverse(table.Grid);
    return table;
}

Number textFlowOf(std::span<const Block> blocks) {
    if (blocks.empty()) return {};
    const Number flow = textFlowOf(blocks.front());
    return std::ranges::all_of(blocks, [&](const Block& block) { return textFlowOf(block) == flow; }) ? flow : Number();
}

}  // namespace folioport::docxrenderer
