/*
 * Reads a table in one pass and hands it out whole or, if it is long and regular, in parts. The
 * table's properties go to begin, which sets the width and the left edge. Rows go to readRow,
 * which places and formats the cells, reads their content through OOXContentReader and passes the
 * finished row to add. When a part is full, add has it closed before the new row goes in, and
 * takePart gives it its grid. Tables inside cells come back here through the content reader, each
 * with a TableReading of its own.
 */
#include "document/docxreader/text/OOXTableReader.h"

#include <algorithm>

#include "document/docxreader/DocxReading.h"
#include "document/docxreader/elements.h"
#include "document/docxreader/properties/OOXConditionalFormatReader.h"
#include "document/docxreader/properties/OOXTablePropertyReader.h"
#include "document/docxreader/text/Blocks.h"
#include "document/docxreader/text/OOXContentReader.h"
#include "document/docxreader/text/OOXParagraphReader.h"
#include "document/docxreader/text/TableOutline.h"
#include "platform/object/Failure.h"

namespace folioport::document {
namespace {

constexpr std::int64_t widestPage = TableGrid::widestPage;
constexpr std::ptrdiff_t mostSpannedColumns = 63;

// Rows with different numbers of cells are unequal too, since the comparison covers both lists in
// full.
bool haveSameEdges(const RtfTableRow& left, const RtfTableRow& right) {
    const auto edgeOf = [](const RtfTableCell& cell) { return cell.Property->RightEdge; };
    return left.Property->LeftEdge == right.Property->LeftEdge &&
           left.Property->WidthBefore == right.Property->WidthBefore &&
           left.Property->WidthAfter == right.Property->WidthAfter &&
           std::ranges::equal(left.Cells, right.Cells, {}, edgeOf, edgeOf);
}

// Serves one table and one call of read. The parameter and the outline are held by reference and
// must live until read returns.
class TableReading {
public:
    /// Without `addPart` the table stays whole.
    TableReading(const OOXReaderParameter& parameter, const TableOutline& outline,
                 const OOXTableReader::AddPart& addPart = {})
        : parameter_(parameter),
          outline_(outline),
          grid_(outline.grid),
          addPart_(addPart),
          mayBeDivided_(addPart && outline.isRegular) {
        // The outline has counted the cells beforehand, so a table that is too big fails before a
        // row of it is read.
        parameter.reading.options.cellsLeft -= outline.cells;
        if (parameter.reading.options.cellsLeft < 0) throw Failure(errorFileFormat, "the text has too many cells");
    }

    std::optional<RtfTable> read(Blocks content);

private:
    void begin(pugi::xml_node properties);
    void readRow(pugi::xml_node node);
    std::int64_t cellWidth(pugi::xml_node properties, std::ptrdiff_t column, std::ptrdiff_t span,
                           std::ptrdiff_t cellCount);
    void add(RtfTableRow row);
    void endPart();
    RtfTable takePart();

    const OOXReaderParameter& parameter_;
    const TableOutline& outline_;
    const TableGrid& grid_;
    const OOXTableReader::AddPart addPart_;
    // Once this is false it stays so, and the rest of the table goes into the last part.
    bool mayBeDivided_;
    std::shared_ptr<const TableFormat> format_;
    std::int64_t width_ = 0;
    std::int64_t leftEdge_ = 0;
    // Turns false at the first cell whose width the grid doesn't give, and holds for the parts
    // that follow as well.
    bool fitsGrid_ = true;
    bool keepsOpenWidths_ = false;
    RtfTable table_;              // or the part that is being read
    std::int64_t cellCount_ = 0;  // there
};

std::optional<RtfTable> TableReading::read(Blocks content) {
    while (content.next()) {
        if (content.name() == "w:tr"_xml) {
            readRow(content.take());
        } else if (content.name() == "w:tblPr"_xml) {
            begin(content.take());
        } else if (Bookmarks::isMark(content.name())) {
            parameter_.reading.bookmarks.wait(content.tag());
        }
    }
    // A row is added right after a part is closed, so this is empty just for a table that gave no
    // rows at all.
    if (table_.Rows.empty()) return std::nullopt;
    return takePart();
}

void TableReading::begin(pugi::xml_node properties) {
    format_ = parameter_.reading.formats.table(properties);
    const RtfTableProperty& property = *format_->property;
    width_ = parameter_.textWidth;
    // The table's own width counts if it comes to more than 0 twips; otherwise the table is taken
    // to be as wide as the text.
    if (twips(property.Width, property.WidthUnit) > 0) width_ = *property.Width;
    leftEdge_ = twips(property.Indent, property.IndentUnit) + 2 * twips(property.SpacingLeft, property.SpacingLeftUnit);
    // By the older rules it is the text of the first cell that stands at the indent, by the newer its border.
    constexpr std::int64_t newerRules = 15;
    // With an indent of 0, no spacing and a margin of 108 twips, the edge lies at -108 in mode 14
    // and at 0 in mode 15. A document that names no mode falls under the older rules.
    if (parameter_.reading.document.Property.CompatibilityMode.value_or(0) < newerRules)
        leftEdge_ -= twips(property.MarginLeft, property.MarginLeftUnit);
    leftEdge_ = std::clamp(leftEdge_, -widestPage, widestPage);
}

void TableReading::add(RtfTableRow row) {
    const auto isMergedUp = [](const RtfTableCell& cell) { return cell.Property->VMerged.isOn(); };
    // A part may not start with a row that continues a merged cell, or the cell would be torn from
    // its beginning. The part then grows past its size until a suitable row comes.
    if (mayBeDivided_ && cellCount_ >= TableOutline::cellsOfPart && std::ranges::none_of(row.Cells, isMergedUp)) {
        const auto isAlike = [&](const RtfTableRow& other) { return haveSameEdges(other, row); };
        // Without a complete grid takePart has a grid calculated for each part by itself. Rows
        // with the same edges keep those grids from drifting apart. A table in a frame stays
        // whole.
        mayBeDivided_ = !format_->frame && (grid_.isComplete() || std::ranges::all_of(table_.Rows, isAlike));
        if (mayBeDivided_) endPart();
    }
    cellCount_ += std::ssize(row.Cells);
    table_.Rows.push_back(std::move(row));
}

void TableReading::endPart() {
    table_.GoesOn = true;
    // Taken before takePart empties the table. After parts of 40 and 35 rows the third starts with
    // 75 rows before it, which keeps row numbers running on for the conditional formatting.
    const std::int64_t rowsBefore = table_.RowsBefore + std::ssize(table_.Rows);
    addPart_(takePart());
    table_.RowsBefore = rowsBefore;
}

RtfTable TableReading::takePart() {
    table_.Property = format_->property;
    // The file's grid holds if it is complete and the cells so far took their widths from it, or
    // if the option to keep open widths came into play.
    if (keepsOpenWidths_ || (fitsGrid_ && grid_.isComplete())) {
        table_.Grid.assign(grid_.widths().begin(), grid_.widths().end());
    } else {
        table_.CalculateGrid(width_);
    }
    cellCount_ = 0;
    return std::exchange(table_, {});
}

std::int64_t TableReading::cellWidth(pugi::xml_node properties, std::ptrdiff_t column, std::ptrdiff_t span,
                                     std::ptrdiff_t cellCount) {
    // The grid comes first, then the cell's own width up to the widest page, then an equal share:
    // 4 cells in a table of 9000 twips get 2250 each. The division relies on the caller counting
    // at least the cell at hand.
    if (span > 0 && grid_.knows(column, span)) return grid_.widthOf(column, span);
    fitsGrid_ = false;
    const TableWidth own = TableWidth::Parse(properties.child("w:tcW"));
    if (own.isTwips() && own.value > 0) return std::min(*own.value, widestPage);
    keepsOpenWidths_ = parameter_.reading.options.keepsOpenWidths;
    return std::clamp<std::int64_t>(width_ / cellCount, 1, widestPage);
}

void TableReading::readRow(pugi::xml_node node) {
    DocxReading& reading = parameter_.reading;
    const pugi::xml_node properties = node.child("w:trPr");
    // A deleted row leaves before it is counted, so the rows behind it move up.
    if (properties.child("w:del")) return;
    // A row can come without table properties ahead of it, and what follows needs a format.
    if (!format_) begin({});
    const pugi::xml_node exceptions = node.child("w:tblPrEx");
    // Exceptions apply to this row alone; format_ stays that of the table.
    const auto format = exceptions ? reading.formats.table(*format_, exceptions) : format_;
    const RtfTableProperty& property = *format->property;
    // Counted ahead, because the position of a cell includes the number of cells in its row.
    const std::ptrdiff_t cellCount =
        std::ranges::count(contentOf(node), "w:tc"_xml, [](pugi::xml_node child) { return xmlName(child); });
    const std::ptrdiff_t row = table_.RowsBefore + std::ssize(table_.Rows);
    reading.passRow();

    // Columns that the row leaves out at its ends. More than there are is nonsense.
    const auto columnsOf = [&](const char* element) -> std::ptrdiff_t {
        const std::int64_t count = measure(valueOf(properties.child(element))).value_or(0);
        return count > 0 && count < grid_.size() ? count : 0;
    };
    std::ptrdiff_t column = columnsOf("w:gridBefore");
    const std::ptrdiff_t after = columnsOf("w:gridAfter");
    RowPlace place;
    place.widthBefore = grid_.widthOf(0, column);
    place.widthAfter = grid_.widthOf(grid_.size() - after, after);
    place.leftEdge = leftEdge_ + place.widthBefore;

    CellConditionFlags rowFlags;
    // Conditions stored in the file replace the computed ones; the same goes for the cells below.
    if (const pugi::xml_node own = properties.child("w:cnfStyle")) {
        rowFlags = OOXConditionalFormatReader::Parse(own);
    } else {
        rowFlags = rowConditions(property, {0, row, cellCount, outline_.rows});
    }

    RtfTableRow target;
    target.Cells.reserve(cellCount);
    // The right edge of the last cell so far: from -108, widths of 2000 and 3000 give 1892 and
    // 4892.
    std::int64_t edge = place.leftEdge;
    for (const pugi::xml_node child : contentOf(node)) {
        if (Bookmarks::isMark(xmlName(child))) reading.bookmarks.wait(child);
        if (xmlName(child) != "w:tc"_xml) continue;
        const pugi::xml_node cellProperties = child.child("w:tcPr");
        const CellPosition position{std::ssize(target.Cells), row, cellCount, outline_.rows};
        CellConditionFlags flags = rowFlags;
        const pugi::xml_node own = cellProperties.child("w:cnfStyle");
        flags.Merge(own ? OOXConditionalFormatReader::Parse(own) : columnConditions(property, position));

        const std::int64_t wanted = measure(valueOf(cellProperties.child("w:gridSpan"))).value_or(1);
        // In a grid of 5 columns a cell at column 3 that asks for 4 has room for 2 and gets 2. A
        // cell behind the last column still spans 1. Without a grid the column stays at 0 and the
        // constant is the limit.
        const std::ptrdiff_t room = grid_.size() == 0 ? mostSpannedColumns : grid_.size() - column;
        const std::ptrdiff_t span = std::clamp<std::int64_t>(wanted, 1, std::max<std::ptrdiff_t>(room, 1));
        const std::int64_t width = cellWidth(cellProperties, column, span, cellCount);
        edge += width;
        column = std::min(column + span, grid_.size());

        OOXReaderParameter inner = parameter_.deeper();
        // A bare pointer, valid because `format` lives until the end of the row.
        inner.table = format.get();
        inner.conditions = flags;
        ++inner.tableDepth;
        inner.textWidth =
            std::max<std::int64_t>(width - property.MarginLeft.value_or(0) - property.MarginRight.value_or(0), 1);
        RtfTableCell& cell = target.Cells.emplace_back();
        cell.Property = reading.formats.cell(*format, flags, cellProperties, position, edge, span);
        cell.Items = OOXContentReader::Parse(inner, child);
        // A cell ends with a paragraph, whose mark is the end of the cell.
        if (cell.Items.empty() || !std::holds_alternative<RtfParagraph>(cell.Items.back()))
            cell.Items.push_back(OOXParagraphReader::Parse(inner, {}));
    }
    if (target.Cells.empty()) return;
    // The row's properties come last, since they are made from the finished cells.
    target.Property = reading.formats.row(*format, rowFlags, properties, place, target.Cells);
    add(std::move(target));
}

}  // namespace

std::optional<RtfTable> OOXTableReader::Parse(const OOXReaderParameter& parameter, pugi::xml_node node) {
    if (parameter.isTooDeep()) return std::nullopt;
    // The outline is a temporary that lasts to the end of this statement, and so until read is
    // done.
    return TableReading(parameter, TableOutline(node)).read(Blocks(node));
}

std::optional<RtfTable> OOXTableReader::ParseLong(const OOXReaderParameter& parameter, Blocks content,
                                                  const TableOutline& outline, const AddPart& addPart) {
    // Earlier parts have gone to addPart by the time this returns; the result is the last one.
    return TableReading(parameter, outline, addPart).read(std::move(content));
}

}  // namespace folioport::document
