#include "document/docxreader/text/OOXTableReader.h"

#include <algorithm>
#include <numeric>

#include "document/docxreader/DocxReading.h"
#include "document/docxreader/elements.h"
#include "document/docxreader/properties/OOXConditionalFormatReader.h"
#include "document/docxreader/properties/OOXTablePropertyReader.h"
#include "document/docxreader/text/OOXContentReader.h"
#include "document/docxreader/text/OOXParagraphReader.h"
#include "platform/object/Failure.h"

namespace folioport::document {
namespace {

// No page is wider. Larger widths are nonsense, and their sums would leave the range of numbers.
constexpr std::int64_t widestPage = 22 * 1440;
constexpr std::ptrdiff_t mostSpannedColumns = 63;

// The columns of a table. A column without a width has 0.
class Grid {
public:
    explicit Grid(pugi::xml_node node) {
        for (const pugi::xml_node column : node.children("w:gridCol"))
            widths_.push_back(std::clamp<std::int64_t>(measure(valueOf(column, "w:w")).value_or(0), 0, widestPage));
    }

    std::ptrdiff_t size() const { return std::ssize(widths_); }
    const std::vector<std::int64_t>& widths() const { return widths_; }
    std::int64_t widthOf(std::ptrdiff_t first, std::ptrdiff_t count) const {
        return std::accumulate(widths_.begin() + first, widths_.begin() + first + count, std::int64_t{0});
    }
    // Whether each of these columns exists and has a width.
    bool knows(std::ptrdiff_t first, std::ptrdiff_t count) const {
        return first + count <= size() && std::all_of(widths_.begin() + first, widths_.begin() + first + count,
                                                      [](std::int64_t width) { return width > 0; });
    }

private:
    std::vector<std::int64_t> widths_;
};

class TableReading {
public:
    TableReading(const OOXReaderParameter& parameter, pugi::xml_node node)
        : parameter_(parameter),
          node_(node),
          format_(parameter.reading.formats.table(node.child("w:tblPr"))),
          grid_(node.child("w:tblGrid")) {
        const RtfTableProperty& property = *format_->property;
        width_ = parameter.textWidth;
        if (twips(property.Width, property.WidthUnit) > 0) width_ = *property.Width;
        leftEdge_ =
            twips(property.Indent, property.IndentUnit) + 2 * twips(property.SpacingLeft, property.SpacingLeftUnit);
        // By the older rules it is the text of the first cell that stands at the indent, by the newer its border.
        constexpr std::int64_t newerRules = 15;
        if (parameter.reading.document.Property.CompatibilityMode.value_or(0) < newerRules)
            leftEdge_ -= twips(property.MarginLeft, property.MarginLeftUnit);
        leftEdge_ = std::clamp(leftEdge_, -widestPage, widestPage);
    }

    std::optional<RtfTable> read();

private:
    struct Mark {
        std::ptrdiff_t cellsBefore;
        pugi::xml_node node;
    };

    std::vector<pugi::xml_node> cellsOf(pugi::xml_node row);
    void passMarks();
    void readRow(pugi::xml_node node, const std::vector<pugi::xml_node>& cells, std::ptrdiff_t row,
                 std::ptrdiff_t rowCount);
    std::int64_t cellWidth(pugi::xml_node properties, std::ptrdiff_t column, std::ptrdiff_t span,
                           std::ptrdiff_t cellCount);

    const OOXReaderParameter& parameter_;
    pugi::xml_node node_;
    std::shared_ptr<const TableFormat> format_;
    Grid grid_;
    std::int64_t width_;
    std::int64_t leftEdge_;
    bool fitsGrid_ = true;
    bool keepsOpenWidths_ = false;
    std::vector<Mark> marks_;  // the bookmarks between rows and cells that are still to come, the next one last
    std::ptrdiff_t cellCount_ = 0;
    std::ptrdiff_t cellsRead_ = 0;
    RtfTable table_;
};

std::vector<pugi::xml_node> TableReading::cellsOf(pugi::xml_node row) {
    std::vector<pugi::xml_node> cells;
    for (const pugi::xml_node child : contentOf(row)) {
        if (xmlName(child) == "w:tc"_xml) {
            cells.push_back(child);
            ++cellCount_;
        } else if (Bookmarks::isMark(xmlName(child))) {
            marks_.push_back({cellCount_, child});
        }
    }
    parameter_.reading.options.cellsLeft -= std::ssize(cells);
    if (parameter_.reading.options.cellsLeft < 0) throw Failure(errorFileFormat, "the text has too many cells");
    return cells;
}

// The bookmarks before the next cell wait for its first paragraph.
void TableReading::passMarks() {
    for (; !marks_.empty() && marks_.back().cellsBefore <= cellsRead_; marks_.pop_back())
        parameter_.reading.bookmarks.wait(marks_.back().node);
}

std::optional<RtfTable> TableReading::read() {
    std::vector<std::pair<pugi::xml_node, std::vector<pugi::xml_node>>> rows;
    for (const pugi::xml_node child : contentOf(node_)) {
        if (Bookmarks::isMark(xmlName(child))) marks_.push_back({cellCount_, child});
        const bool isDeleted = child.child("w:trPr").child("w:del");
        if (xmlName(child) != "w:tr"_xml || isDeleted) continue;
        if (auto cells = cellsOf(child); !cells.empty()) rows.emplace_back(child, std::move(cells));
    }
    std::ranges::reverse(marks_);
    if (rows.empty()) {
        passMarks();
        return std::nullopt;
    }

    table_.Property = format_->property;
    for (std::ptrdiff_t i = 0; i < std::ssize(rows); ++i) readRow(rows[i].first, rows[i].second, i, std::ssize(rows));
    passMarks();
    if (keepsOpenWidths_ || (fitsGrid_ && grid_.knows(0, grid_.size()))) {
        for (const std::int64_t width : grid_.widths()) table_.Grid.push_back(static_cast<std::int32_t>(width));
    } else {
        table_.CalculateGrid(width_);
    }
    return std::move(table_);
}

std::int64_t TableReading::cellWidth(pugi::xml_node properties, std::ptrdiff_t column, std::ptrdiff_t span,
                                     std::ptrdiff_t cellCount) {
    if (span > 0 && grid_.knows(column, span)) return grid_.widthOf(column, span);
    fitsGrid_ = false;
    const TableWidth own = TableWidth::Parse(properties.child("w:tcW"));
    if (own.isTwips() && own.value > 0) return std::min(*own.value, widestPage);
    keepsOpenWidths_ = parameter_.reading.options.keepsOpenWidths;
    return std::clamp<std::int64_t>(width_ / cellCount, 1, widestPage);
}

void TableReading::readRow(pugi::xml_node node, const std::vector<pugi::xml_node>& cells, std::ptrdiff_t row,
                           std::ptrdiff_t rowCount) {
    DocxReading& reading = parameter_.reading;
    reading.checkpoint();
    const pugi::xml_node exceptions = node.child("w:tblPrEx");
    const auto format = exceptions ? reading.formats.table(node_.child("w:tblPr"), exceptions) : format_;
    const RtfTableProperty& property = *format->property;
    const pugi::xml_node properties = node.child("w:trPr");
    const std::ptrdiff_t cellCount = std::ssize(cells);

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
    if (const pugi::xml_node own = properties.child("w:cnfStyle")) {
        rowFlags = OOXConditionalFormatReader::Parse(own);
    } else {
        rowFlags = rowConditions(property, {0, row, cellCount, rowCount});
    }

    RtfTableRow& target = table_.Rows.emplace_back();
    std::int64_t edge = place.leftEdge;
    for (std::ptrdiff_t i = 0; i < cellCount; ++i) {
        const pugi::xml_node cellProperties = cells[i].child("w:tcPr");
        const CellPosition position{i, row, cellCount, rowCount};
        CellConditionFlags flags = rowFlags;
        const pugi::xml_node own = cellProperties.child("w:cnfStyle");
        flags.Merge(own ? OOXConditionalFormatReader::Parse(own) : columnConditions(property, position));

        const std::int64_t wanted = measure(valueOf(cellProperties.child("w:gridSpan"))).value_or(1);
        const std::ptrdiff_t room = grid_.size() == 0 ? mostSpannedColumns : grid_.size() - column;
        const std::ptrdiff_t span = std::clamp<std::int64_t>(wanted, 1, std::max<std::ptrdiff_t>(room, 1));
        const std::int64_t width = cellWidth(cellProperties, column, span, cellCount);
        edge += width;
        column = std::min(column + span, grid_.size());

        OOXReaderParameter inner = parameter_.deeper();
        inner.table = format.get();
        inner.conditions = flags;
        ++inner.tableDepth;
        inner.textWidth =
            std::max<std::int64_t>(width - property.MarginLeft.value_or(0) - property.MarginRight.value_or(0), 1);
        RtfTableCell& cell = target.Cells.emplace_back();
        cell.Property = reading.formats.cell(*format, flags, cellProperties, position, edge, span);
        passMarks();
        ++cellsRead_;
        cell.Items = OOXContentReader::Parse(inner, cells[i]);
        // A cell ends with a paragraph, whose mark is the end of the cell.
        if (cell.Items.empty() || !std::holds_alternative<RtfParagraph>(cell.Items.back()))
            cell.Items.push_back(OOXParagraphReader::Parse(inner, {}));
    }
    target.Property = reading.formats.row(*format, rowFlags, properties, place, target.Cells);
}

}  // namespace

std::optional<RtfTable> OOXTableReader::Parse(const OOXReaderParameter& parameter, pugi::xml_node node) {
    if (parameter.isTooDeep()) return std::nullopt;
    return TableReading(parameter, node).read();
}

}  // namespace folioport::document
