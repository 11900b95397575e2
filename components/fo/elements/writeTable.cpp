#include "components/fo/elements/writeTable.h"

#include "components/fo/elements/StoryWriter.h"
#include "document/model/cells/mergeCells.h"

namespace folioport::fo {
namespace {

using document::MergedCell;
using document::MergedRow;
using document::RtfCellProperty;
using document::RtfTableProperty;

std::string_view turnOf(const RtfCellProperty& cell) {
    switch (cell.TextFlow.value_or(RtfCellProperty::LeftRightDown)) {
        case RtfCellProperty::DownLeftwards:
        case RtfCellProperty::DownLeftwardsUpright: return "clockwise";
        case RtfCellProperty::UpRightwards: return "anticlockwise";
        default: return "";
    }
}

std::string_view displayAlignOf(const RtfCellProperty& cell) {
    if (cell.VerticalAlign == RtfCellProperty::Centre) return "center";
    return cell.VerticalAlign == RtfCellProperty::Bottom ? "after" : "";
}

std::string_view alignOf(const RtfTableProperty& table) {
    if (table.RowAlignment == RtfTableProperty::Centre) return "center";
    return table.RowAlignment == RtfTableProperty::Right ? "end" : "";
}

std::string linesOf(const RtfTableProperty& table, const document::RtfColorTable& colors) {
    std::string attributes;
    Attributes(attributes)
        .borders(colors, table)
        .border("between-rows", colors, table.BorderHorizontal)
        .border("between-columns", colors, table.BorderVertical);
    return attributes;
}

class TableWriter {
public:
    TableWriter(Writing& writing, const document::RtfTable& table)
        : writing_(writing),
          colors_(writing.document.Colors),
          table_(table),
          lines_(linesOf(*table.Property, colors_)) {}

    void write();

private:
    void begin();
    void writeRow(std::size_t row, const MergedRow& cells);
    void writeCell(std::size_t row, const MergedCell& cell, bool followsGap);
    void writeOwnLines(Attributes& tag, std::size_t row, const MergedCell& cell);

    Writing& writing_;
    const document::RtfColorTable& colors_;
    const document::RtfTable& table_;
    std::string lines_;
};

void TableWriter::write() {
    if (table_.RowsBefore == 0) begin();
    const std::vector<MergedRow> rows = mergeCells(table_);
    for (std::size_t row = 0; row < rows.size(); ++row) writeRow(row, rows[row]);
    if (!table_.GoesOn) writing_.xml += "</fo:table-body></fo:table>";
}

// Rows may differ in place and spacing; the first one speaks for all.
void TableWriter::begin() {
    const RtfTableProperty& whole = *table_.Property;
    const RtfTableProperty& first = table_.Rows.empty() ? whole : *table_.Rows.front().Property;
    writing_.tag("fo:table")
        .text("width", widthText(whole.Width, whole.WidthUnit))
        .text("table-layout", first.AutoFit == 0 ? "fixed" : "")
        .text("writing-mode", whole.RightToLeft.isOn() ? "rl-tb" : "")
        .text("x:align", alignOf(first))
        .twips("x:indent", twips(first.Indent, first.IndentUnit))
        .twips("x:cell-spacing", twips(first.SpacingLeft, first.SpacingLeftUnit))
        .markup(lines_)
        .beginContent();
    for (const std::int32_t width : table_.Grid)
        writing_.tag("fo:table-column").twips("column-width", width).endElement();
    writing_.xml += "<fo:table-body>";
}

void TableWriter::writeRow(std::size_t row, const MergedRow& cells) {
    const auto& shared = table_.Rows[row].Property;
    writing_.tag("fo:table-row")
        .markup(shared.written([&](const document::RtfRowProperty& property) {
            std::string attributes;
            Attributes tag(attributes);
            tag.height(property.Height);
            tag.text("keep-together", property.KeepTogether.isOn() ? "always" : "");
            tag.flag("x:header", property.Header.isOn());
            if (const std::string lines = linesOf(property, colors_); lines != lines_) tag.markup(lines);
            return attributes;
        }))
        .beginContent();
    std::int64_t column = 0;
    for (const MergedCell& cell : cells) {
        writeCell(row, cell, cell.column != column);
        column = cell.column + cell.columnSpan;
    }
    writing_.xml += "</fo:table-row>";
}

void TableWriter::writeCell(std::size_t row, const MergedCell& cell, bool followsGap) {
    const RtfCellProperty& property = *cell.first->Property;
    const RtfTableProperty& table = *table_.Rows[row].Property;
    Attributes tag = writing_.tag("fo:table-cell");
    if (followsGap) tag.number("column-number", cell.column + 1);
    if (cell.columnSpan > 1) tag.number("number-columns-spanned", cell.columnSpan);
    if (cell.rowSpan > 1) tag.number("number-rows-spanned", cell.rowSpan);
    if (!property.MergeFirst.isOn()) tag.text("width", widthText(property.Width, property.WidthUnit));
    writeOwnLines(tag, row, cell);
    tag.markup(cell.first->Property.written([&](const RtfCellProperty&) {
           std::string attributes;
           Attributes(attributes)
               .text("padding", paddingOf(property, table))
               .border("diagonal-down", colors_, property.BorderDiagonalDown)
               .border("diagonal-up", colors_, property.BorderDiagonalUp)
               .background(colors_, property.Shading.isSet() ? property.Shading : table.Shading)
               .text("display-align", displayAlignOf(property))
               .text("x:turn", turnOf(property))
               .flag("x:no-wrap", property.NoWrap.isOn());
           return attributes;
       }))
        .beginContent();
    writeStory(writing_, cell.first->Items);
    writing_.xml += "</fo:table-cell>";
}

// The model has laid the table's lines into its cells. One that the cell names, or that differs, is its own and goes
// first.
void TableWriter::writeOwnLines(Attributes& tag, std::size_t row, const MergedCell& cell) {
    const auto write = [&](std::string_view side, bool named, const document::RtfBorder& line,
                           const document::RtfBorder& usual) {
        if (named || line != usual) tag.border(side, colors_, line);
    };
    const std::size_t lastRow = row + cell.rowSpan - 1;
    const RtfTableProperty &upper = *table_.Rows[row].Property, &lower = *table_.Rows[lastRow].Property;
    write("top", cell.first->Property->OwnTop, cell.first->Property->BorderTop,
          table_.RowsBefore + row == 0 ? upper.BorderTop : upper.BorderHorizontal);
    write("right", cell.rightmost->OwnRight, cell.rightmost->BorderRight,
          cell.endsRow ? upper.BorderRight : upper.BorderVertical);
    write("bottom", cell.lowest->OwnBottom, cell.lowest->BorderBottom,
          !table_.GoesOn && lastRow + 1 == table_.Rows.size() ? lower.BorderBottom : lower.BorderHorizontal);
    write("left", cell.first->Property->OwnLeft, cell.first->Property->BorderLeft,
          cell.beginsRow ? upper.BorderLeft : upper.BorderVertical);
}

}  // namespace

void writeTable(Writing& writing, const document::RtfTable& table) { TableWriter(writing, table).write(); }

}  // namespace folioport::fo
