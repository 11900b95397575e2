#include "components/html/writer/text/table.h"

#include <algorithm>
#include <map>
#include <numeric>
#include <ranges>
#include <tuple>

#include "document/model/cells/mergeCells.h"
#include "document/model/properties/valueTexts.h"
#include "platform/xml/XmlStringWriter.h"

namespace folioport::html::writer {
namespace {

using document::MergedCell;
using document::RtfCellProperty;
using document::RtfTableProperty;

std::string_view verticalAlignOf(const RtfCellProperty& cell) {
    if (cell.VerticalAlign == RtfCellProperty::Centre) return "middle";
    return cell.VerticalAlign == RtfCellProperty::Bottom ? "bottom" : "";
}

bool hasHeading(const document::SeenStory& story) {
    return std::ranges::any_of(story, [](const document::SeenBlock& block) {
        if (const auto* paragraph = std::get_if<document::SeenParagraph>(&block))
            return paragraph->property->isHeading();
        if (const auto* box = std::get_if<document::SeenBox>(&block)) return hasHeading(box->story);
        return std::ranges::any_of(std::get<document::SeenTable>(block).cells | std::views::join, hasHeading);
    });
}

/// Estimated, in twips.
std::int64_t longestWordIn(const document::SeenStory& story) {
    constexpr std::int64_t twipsForHalfPoint = 5, usualHalfPoints = 20;
    std::int64_t longest = 0;
    for (const document::SeenBlock& block : story) {
        const auto* paragraph = std::get_if<document::SeenParagraph>(&block);
        if (!paragraph) continue;
        for (const document::SeenPiece& piece : paragraph->pieces) {
            const auto* run = std::get_if<document::SeenText>(&piece.content);
            if (!run) continue;
            std::int64_t letters = 0, most = 0;
            for (const char byte : run->text) {
                const bool endsWord = byte == ' ' || byte == '\t' || byte == '-';
                letters = endsWord ? 0 : letters + ((byte & 0xC0) != 0x80);
                most = std::max(most, letters);
            }
            longest = std::max(longest, most * piece.property->FontSize.value_or(usualHalfPoints) * twipsForHalfPoint);
        }
    }
    return longest;
}

std::string spanAttribute(std::string_view name, std::int64_t span) {
    std::string attribute;
    if (span > 1) appendAttribute(attribute, name, span);
    return attribute;
}

void placeBesideText(Declarations& declarations, const RtfTableProperty& table, std::int64_t lineWidth) {
    using document::RtfFrame;
    const std::int64_t middle = table.X.value_or(0) + twips(table.Width, table.WidthUnit) / 2;
    const bool isRight = table.HorizontalAlign == RtfFrame::Right || (table.X.has_value() && 2 * middle > lineWidth);
    const auto distance = [](document::Number twips) { return static_cast<double>(twips.value_or(0)); };
    const std::string_view side = isRight ? "right" : "left";
    declarations.add("float", side)
        .add("clear", side)
        .add("margin", shortSides(distance(table.WrapTop), distance(table.WrapRight), distance(table.WrapBottom),
                                  distance(table.WrapLeft)));
}

/// Writes a table or a part of it.
class TableWriter {
public:
    TableWriter(Writing& writing, TableProgress& progress, const document::SeenTable& seen, Ink ink);

    void write(const Surroundings& around, bool beginsPage);

private:
    void begin(const Surroundings& around, bool beginsPage);
    void end();
    Declarations tableDeclarations(std::int64_t lineWidth, bool beginsPage) const;
    void measureWords();
    std::string classOfTable() const;
    std::size_t headerRowCount() const;
    void openGroup(std::string_view name);
    void writeRow(std::size_t row, bool isInHead);
    std::string columnSpan(std::int64_t column, std::int64_t count);
    void writeGapBefore(std::size_t row);
    void writeCell(std::size_t row, const MergedCell& cell, bool isInHead);
    const std::string& classOfCell(std::string_view element, std::size_t row, const MergedCell& cell);
    Declarations cellDeclarations(std::size_t row, const MergedCell& cell) const;
    const document::SeenStory& storyOf(std::size_t row, const MergedCell& cell) const;
    const document::RtfShading& shadingOf(std::size_t row, const MergedCell& cell) const;
    std::int64_t widthOf(std::int64_t firstColumn, std::int64_t count) const;
    std::int64_t gapBefore(std::size_t row) const;

    /// All that the class of a cell follows from.
    using CellKey = std::tuple<std::string_view, const RtfCellProperty*, const RtfCellProperty*, const RtfCellProperty*,
                               const document::RtfRowProperty*, std::int64_t, std::int64_t>;

    Writing& writing_;
    TableProgress& progress_;
    const document::SeenTable& seen_;
    const document::RtfTable& table_;
    Surroundings inside_;
    std::vector<document::MergedRow> rows_;
    Tracks rowTracks_;
    std::map<CellKey, const std::string*> cellClasses_;
};

TableWriter::TableWriter(Writing& writing, TableProgress& progress, const document::SeenTable& seen, Ink ink)
    : writing_(writing),
      progress_(progress),
      seen_(seen),
      table_(*seen.table),
      inside_{ink, table_.Property->RightToLeft.isOn()},
      rows_(mergeCells(table_)) {
    for (std::size_t row = 0; row < rows_.size(); ++row) {
        if (rows_[row].empty()) continue;
        rowTracks_.add(static_cast<std::int64_t>(row));
        if (gapBefore(row) > 0) progress_.columns.add(0);
        for (const MergedCell& cell : rows_[row]) progress_.columns.add(cell.column);
    }
    rowTracks_.complete();
    progress_.columns.complete();
}

void TableWriter::write(const Surroundings& around, bool beginsPage) {
    if (table_.isWhole() && rowTracks_.countIn(0, std::ssize(rows_)) == 0) return;
    if (writing_.isChapter) measureWords();
    if (table_.RowsBefore == 0) begin(around, beginsPage);
    const std::size_t headerRows = headerRowCount();
    for (std::size_t row = 0; row < rows_.size(); ++row) {
        if (rows_[row].empty()) continue;
        openGroup(row < headerRows ? "thead" : "tbody");
        writeRow(row, row < headerRows);
    }
    if (!table_.GoesOn) end();
}

void TableWriter::begin(const Surroundings& around, bool beginsPage) {
    writing_.sheet.require("table{border-collapse:collapse;clear:both}");
    writing_.sheet.require(
        "td,th{box-sizing:border-box;padding:0 5.4pt;vertical-align:top;text-align:start;font-weight:normal}");
    writing_.body += "<table";
    if (!writing_.isChapter) {
        writing_.sheet.requireOnPhone("table{width:auto!important}");
    } else if (table_.isWhole()) {
        writing_.body += classOfTable();
    } else {
        writing_.body += progress_.tableClass = writing_.blanks.add();
    }
    if (inside_.isRightToLeft != around.isRightToLeft)
        appendAttribute(writing_.body, "dir", around.isRightToLeft ? "ltr" : "rtl");
    writing_.body += tableDeclarations(around.lineWidth, beginsPage).attribute() + ">\n";
}

void TableWriter::end() {
    openGroup({});
    writing_.body += "</table>\n";
    for (const auto& [columns, blank] : progress_.columnSpans)
        writing_.blanks.fill(blank, spanAttribute("colspan", progress_.columns.countIn(columns.first, columns.second)));
    if (!progress_.tableClass.empty()) writing_.blanks.fill(progress_.tableClass, classOfTable());
}

// In a book only the cells have widths, so that the table can shrink.
Declarations TableWriter::tableDeclarations(std::int64_t lineWidth, bool beginsPage) const {
    const RtfTableProperty &whole = *table_.Property, &first = *table_.Rows.front().Property;
    Declarations declarations;
    if (whole.WidthUnit == document::TableUnit::FiftiethsOfPercent) {
        declarations.add("width", widthText(whole.Width, whole.WidthUnit));
    } else if (const std::int64_t width = widthOf(0, std::ssize(table_.Grid)); width > 0 && !writing_.isChapter) {
        declarations.add("width", document::twipsText(width));
    }
    const double indent = twips(first.Indent, first.IndentUnit);
    const bool isAtEnd = first.RowAlignment == RtfTableProperty::Right;
    if (first.HorizontalAnchor.has_value()) {
        placeBesideText(declarations, first, lineWidth);
    } else if (first.RowAlignment == RtfTableProperty::Centre) {
        declarations.add("margin", "0 auto");
    } else if (isAtEnd != inside_.isRightToLeft) {
        declarations.add("margin", "0 0 0 auto");
    } else if (isAtEnd) {
        declarations.add("margin", "0 auto 0 0");
    } else if (indent < usualOutreach && !writing_.isChapter) {
        // Never past the window's edge, to which nobody could scroll.
        declarations.add("margin", "0 0 0 max(" + document::twipsText(indent) + ",50% - 50vw + 8px)");
    } else if (indent > 0 || !writing_.isChapter) {
        declarations.add("margin", shortSides(0, 0, 0, indent, lineWidth), "0");
    }
    return declarations.add("page-break-before", beginsPage ? "always" : "");
}

void TableWriter::measureWords() {
    constexpr std::int64_t padding = 216;  // twips
    for (std::size_t row = 0; row < rows_.size(); ++row) {
        for (const MergedCell& cell : rows_[row]) {
            if (cell.columnSpan > 1) continue;
            std::int64_t& width = progress_.wordWidths[cell.column];
            width = std::max(width, padding + longestWordIn(storyOf(row, cell)));
        }
    }
}

// The columns of a book's table can't get narrower than their longest words, unless these may break. A page can be
// moved to what lies beyond its edge; a book loses that.
std::string TableWriter::classOfTable() const {
    constexpr std::int64_t phone = 5800;  // twips
    const auto widths = progress_.wordWidths | std::views::values;
    if (std::accumulate(widths.begin(), widths.end(), std::int64_t{0}) <= phone) return {};
    writing_.sheet.requireOnPhone(".wide{overflow-wrap:anywhere}");
    return " class=\"wide\"";
}

// No cell may reach out of the head, and a body has to follow.
std::size_t TableWriter::headerRowCount() const {
    if (progress_.group == "tbody") return 0;
    std::size_t count = 0, reached = 0;
    for (std::size_t row = 0; row < rows_.size() && table_.Rows[row].Property->Header.isOn(); ++row) {
        for (const MergedCell& cell : rows_[row]) reached = std::max<std::size_t>(reached, row + cell.rowSpan);
        const bool isFollowed = reached < rows_.size() ? !rows_[reached].empty() : table_.GoesOn;
        if (reached == row + 1 && isFollowed) count = reached;
    }
    return count;
}

void TableWriter::openGroup(std::string_view name) {
    if (name == progress_.group) return;
    if (!progress_.group.empty()) writing_.body.append("</").append(progress_.group).append(">\n");
    if (!name.empty()) writing_.body.append("<").append(name).append(">\n");
    progress_.group = name;
}

void TableWriter::writeRow(std::size_t row, bool isInHead) {
    writing_.body += "<tr";
    if (const document::Number height = table_.Rows[row].Property->Height; height.isOn())
        writing_.body += Declarations().add("height", document::twipsText(std::abs(*height))).attribute();
    writing_.body += ">\n";
    writeGapBefore(row);
    for (const MergedCell& cell : rows_[row]) writeCell(row, cell, isInHead);
    writing_.body += "</tr>\n";
}

std::string TableWriter::columnSpan(std::int64_t column, std::int64_t count) {
    if (table_.isWhole() || count == 1) return spanAttribute("colspan", progress_.columns.countIn(column, count));
    std::string& blank = progress_.columnSpans[{column, count}];
    if (blank.empty()) blank = writing_.blanks.add();
    return blank;
}

std::int64_t TableWriter::gapBefore(std::size_t row) const {
    return std::max<std::int64_t>(table_.Rows[row].Property->GridBefore.value_or(0), 0);
}

void TableWriter::writeGapBefore(std::size_t row) {
    const std::int64_t columns = gapBefore(row);
    if (columns == 0) return;
    Declarations declarations;
    declarations.add("width", document::twipsText(widthOf(0, columns))).add("padding", "0");
    writing_.body += "<td" + writing_.sheet.sharedClass("td", declarations) + columnSpan(0, columns) + "></td>\n";
}

void TableWriter::writeCell(std::size_t row, const MergedCell& cell, bool isInHead) {
    const document::SeenStory& story = storyOf(row, cell);
    const std::string_view element = isInHead && !hasHeading(story) ? "th" : "td";  // HTML allows no heading in th
    std::string& body = writing_.body;
    body.append("<").append(element);
    body += classOfCell(element, row, cell);
    body += columnSpan(cell.column, cell.columnSpan) + spanAttribute("rowspan", rowTracks_.countIn(row, cell.rowSpan));
    body += '>';
    const Ink ink = inkOn(writing_.document.Colors, shadingOf(row, cell), inside_.ink);
    writeStory(writing_, story, {ink, inside_.isRightToLeft});
    if (body.ends_with('\n')) body.pop_back();
    body.append("</").append(element).append(">\n");
}

const std::string& TableWriter::classOfCell(std::string_view element, std::size_t row, const MergedCell& cell) {
    static const std::string none;
    const CellKey key(element, &*cell.first->Property, cell.rightmost, cell.lowest, &*table_.Rows[row].Property,
                      cell.column, cell.columnSpan);
    const auto [entry, isNew] = cellClasses_.try_emplace(key, &none);
    if (!isNew) return *entry->second;
    if (const Declarations declarations = cellDeclarations(row, cell); !declarations.empty())
        entry->second = &writing_.sheet.sharedClass(element, declarations);
    return *entry->second;
}

Declarations TableWriter::cellDeclarations(std::size_t row, const MergedCell& cell) const {
    const document::RtfColorTable& colors = writing_.document.Colors;
    const RtfCellProperty& property = *cell.first->Property;
    const std::int64_t own = cell.columnSpan == 1 ? twips(property.Width, property.WidthUnit) : 0;
    const std::int64_t width = own > 0 ? own : widthOf(cell.column, cell.columnSpan);
    const document::RtfBorder *left = &property.BorderLeft, *right = &cell.rightmost->BorderRight;
    if (inside_.isRightToLeft) std::swap(left, right);

    Declarations declarations;
    declarations.add("width", width > 0 ? document::twipsText(width) : widthText(property.Width, property.WidthUnit));
    declarations.add("padding", paddingOf(property, *table_.Rows[row].Property), "0pt 5.4pt");
    const auto valueOf = [&](const document::RtfBorder& border) {
        return borderValue(colors, border, writing_.sheet.usualStyle().text->color);
    };
    BorderValues{{valueOf(property.BorderTop), valueOf(*right), valueOf(cell.lowest->BorderBottom), valueOf(*left)}}
        .declare(declarations, {});
    writing_.sheet.declareGround(declarations, shadingText(colors, shadingOf(row, cell)));
    return declarations.add("vertical-align", verticalAlignOf(property));
}

const document::SeenStory& TableWriter::storyOf(std::size_t row, const MergedCell& cell) const {
    return seen_.cells[row][cell.first - table_.Rows[row].Cells.data()];
}

const document::RtfShading& TableWriter::shadingOf(std::size_t row, const MergedCell& cell) const {
    const document::RtfShading& own = cell.first->Property->Shading;
    return own.isSet() ? own : table_.Rows[row].Property->Shading;
}

// 0 where the document leaves it open.
std::int64_t TableWriter::widthOf(std::int64_t firstColumn, std::int64_t count) const {
    if (firstColumn + count > std::ssize(table_.Grid)) return 0;
    const std::span widths = std::span(table_.Grid).subspan(firstColumn, count);
    return std::ranges::count(widths, 0) > 0 ? 0 : std::accumulate(widths.begin(), widths.end(), std::int64_t{0});
}

}  // namespace

void writeTable(Writing& writing, const document::SeenTable& seen, Surroundings around, bool beginsPage) {
    const document::RtfTable& table = *seen.table;
    TableProgress ofWhole;
    if (table.GoesOn && table.RowsBefore == 0) writing.longTable = {};
    TableWriter(writing, table.isWhole() ? ofWhole : writing.longTable, seen, around.ink).write(around, beginsPage);
}

}  // namespace folioport::html::writer
