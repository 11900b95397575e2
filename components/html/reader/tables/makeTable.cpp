#include "components/html/reader/tables/makeTable.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "components/html/reader/formats/units.h"
#include "components/html/reader/tables/ColumnWidths.h"
#include "components/html/tree/names.h"
#include "document/model/properties/RtfParagraphProperty.h"
#include "platform/text/utf8.h"

namespace folioport::html {

using namespace document;
using common::TableGrid;

namespace {

constexpr int narrowestText = 60;  // twips, as the next
constexpr int widestPadding = 1440;
constexpr std::ptrdiff_t rowsOfPart = 500;  // or some more, where a merged cell holds them together

bool isPartOfTable(const ComputedStyle* style) {
    return style &&
           (style->display == Display::cell || style->display == Display::row || style->display == Display::rowGroup);
}

/// An empty row with a given height is exactly that high; the paragraphs of its cells would make it a whole line.
bool isSpacer(const TableParts::Row& row) {
    const auto hasHeight = [](const auto& part) { return part.style->height.unit == Length::Unit::points; };
    const auto isEmpty = [](const TableParts::Cell& cell) {
        return !cell.element.find_child(
            [](pugi::xml_node child) { return child.type() == pugi::node_element || !trim(child.value()).empty(); });
    };
    return (hasHeight(row) || std::ranges::any_of(row.cells, hasHeight)) && std::ranges::all_of(row.cells, isEmpty);
}

/// In bytes, without scripts and sheets.
std::size_t textLength(pugi::xml_node element) {
    std::size_t length = 0;
    element.find_node([&](pugi::xml_node node) {
        if (!isOneOf(node.parent().name(), {"script", "style"})) length += trim(node.value()).size();
        return false;
    });
    return length;
}

/// Joins the parts of one table into the model's records.
class TableMaker {
public:
    TableMaker(const TableParts& parts, const Box& outer, Reading& reading, const CellReader& readCell)
        : parts_(parts),
          outer_(outer),
          reading_(reading),
          readCell_(readCell),
          grid_(gridOf(parts, reading.spareCells)),
          above_(grid_.columns()) {}

    void make(const TableReceiver& receive, bool mayBeInParts) {
        const int marginLeft = sideMargin(leftSide);
        const int available = std::max(outer_.width() - marginLeft - sideMargin(rightSide), narrowestText);
        const std::optional<int> given = givenWidth(available);
        const ColumnWidths columns = widthsIn(given, available);
        if (reading_.mayTurnPaper && parts_.floating == Float::none && columns.tearWordsIn(available) &&
            needsTurnedPaper(available))
            askForTurnedPaper();
        table_.Grid = columns.share(given, available);
        table_.Property = tableProperty(outer_.left + marginLeft);
        for (std::size_t row = 0; row < parts_.rows.size(); ++row) {
            reading_.links.addTarget(parts_.rows[row].element.attribute("id").value());
            if (grid_.rows()[row].empty()) continue;
            if (mayBeInParts && std::ssize(table_.Rows) >= rowsOfPart && !hasCellFromAbove(grid_.rows()[row]))
                givePart(receive);
            addRow(parts_.rows[row], grid_.rows()[row]);
        }
        receive(std::move(table_));
    }

private:
    static bool hasCellFromAbove(const TableGrid::Row& row) {
        return std::ranges::any_of(
            row, [](const TableGrid::Cell& cell) { return cell.merge == TableGrid::Merge::continues; });
    }

    void givePart(const TableReceiver& receive) {
        RtfTable next{{}, table_.Property, table_.Grid, table_.RowsBefore + std::ssize(table_.Rows)};
        table_.GoesOn = true;
        receive(std::exchange(table_, std::move(next)));
    }

    int sideMargin(Side side) const {
        return std::clamp(toTwips(parts_.style->margin[side], outer_.width()), 0, outer_.width() / 3);
    }

    int paddingOf(const ComputedStyle& cell, Side side) const {
        return std::clamp(toTwips(cell.padding[side], outer_.width()), 0, widestPadding);
    }

    int widthOf(int column, int columns) const {
        return std::accumulate(table_.Grid.begin() + column, table_.Grid.begin() + column + columns, 0);
    }

    /// Nothing for a table that is as wide as its content.
    std::optional<int> givenWidth(int available) const {
        const int wanted = toTwips(parts_.style->width, outer_.width());
        if (wanted <= 0) return parts_.columnShares.empty() ? std::nullopt : std::optional(available);
        return static_cast<int>(boundedWidth(std::min(wanted, available), *parts_.style, outer_.width()));
    }

    /// Fonts are read only where they count.
    ColumnWidths widthsIn(std::optional<int> given, int available) {
        const int tableWidth = given.value_or(available);
        reading_.letterWidths.forgetGuesses();
        ColumnWidths columns = widthsFor(tableWidth, {precision_});
        if (!reading_.letterWidths.hasGuessed()) return columns;
        if (columns.dependOnLetters(given, available)) {
            precision_ = LetterWidths::Precision::exactly;
            columns = widthsFor(tableWidth, {precision_});
        }
        columns.reserveRoom();
        return columns;
    }

    /// Pictures shrink, and a table in a narrow cell wouldn't gain much.
    bool needsTurnedPaper(int available) const {
        constexpr double leastShare = 0.8;
        return available >= leastShare * reading_.textArea.width &&
               widthsFor(available, {.hasPictures = false}).tearWordsIn(available);
    }

    void askForTurnedPaper() const {
        if (reading_.textLength == 0) reading_.textLength = textLength(parts_.element.root());
        const std::size_t length = reading_.wideTablesLength + textLength(parts_.element);
        if (length >= reading_.textLength / 2) throw PaperTooNarrow{.isForWholePage = true};
        if (!standsFree()) return;
        reading_.wideTablesLength = length;
        throw PaperTooNarrow{.isForWholePage = false};
    }

    /// Not in a cell, a list or a box, which no section can divide.
    bool standsFree() const {
        if (outer_.shading()) return false;
        for (const ComputedStyle* around = parts_.style->parent; around; around = around->parent) {
            if (around->display == Display::cell || around->display == Display::listItem ||
                std::ranges::any_of(around->border, &Border::isVisible))
                return false;
        }
        return true;
    }

    ColumnWidths widthsFor(int tableWidth, Measuring measuring) const {
        ColumnWidths widths(grid_.columns());
        for (int column = 0; column < std::min<int>(grid_.columns(), parts_.columnWidths.size()); ++column)
            widths.add({column, 1, {}, 1.0 * toTwips(parts_.columnWidths[column], tableWidth)});
        for (int column = 0; column < std::min<int>(grid_.columns(), parts_.columnShares.size()); ++column)
            widths.setShare(column, parts_.columnShares[column]);
        for (std::size_t row = 0; row < parts_.rows.size(); ++row) {
            reading_.checkpoint();
            for (const TableGrid::Cell& place : grid_.rows()[row]) {
                if (place.count > 0)
                    widths.add(wishOf(parts_.rows[row].cells[place.first], place, tableWidth, measuring));
            }
        }
        widths.complete();
        return widths;
    }

    ContentWidths measure(const TableParts::Cell& cell, Measuring measuring) const {
        const auto measureInside = cell.columns > 0 ? measureItem : measureContent;
        return measureInside(cell.element, *cell.style, measuring, reading_);
    }

    ColumnWidths::Wish wishOf(const TableParts::Cell& cell, const TableGrid::Cell& place, int tableWidth,
                              Measuring measuring) const {
        const ComputedStyle& style = *cell.style;
        const int padding = paddingOf(style, leftSide) + paddingOf(style, rightSide);
        const int sides = padding + borderWidth(style, leftSide) + borderWidth(style, rightSide) + betweenCells;
        const ContentWidths content = measure(cell, measuring);
        double given = toTwips(style.width, tableWidth);
        if (given > 0 && style.width.unit == Length::Unit::points && !style.widthHoldsPadding) given += padding;
        return {
            place.column, place.columns, {content.word + sides, content.unbroken + sides, content.line + sides}, given};
    }

    /// Where columns run from the right, the code `Right` stands for the left.
    Number alignment() const {
        const Sides<Length>& margin = parts_.style->margin;
        const bool isRightToLeft = parts_.style->rightToLeft;
        const pugi::xml_node parent = parts_.element.parent();
        if (parent.name() == std::string_view("center") ||
            equalIgnoringCase(parent.attribute("align").value(), "center"))
            return RtfTableProperty::Centre;
        if (!margin[isRightToLeft ? rightSide : leftSide].isAutomatic()) return {};
        return margin[isRightToLeft ? leftSide : rightSide].isAutomatic() ? RtfTableProperty::Centre
                                                                          : RtfTableProperty::Right;
    }

    RtfTableProperty tableProperty(int indent) const {
        const ComputedStyle& style = *parts_.style;
        RtfTableProperty table;
        table.Width = widthOf(0, grid_.columns());
        table.Indent = indent;
        table.MarginLeft = table.MarginRight = 0;
        table.WidthUnit = table.IndentUnit = table.MarginLeftUnit = table.MarginRightUnit = TableUnit::Twips;
        table.RowAlignment = alignment();
        if (style.rightToLeft) table.RightToLeft = 1;
        if (parts_.floating != Float::none) placeBesideText(table);
        table.BorderTop = reading_.formats.borderOf(style, topSide);
        table.BorderRight = reading_.formats.borderOf(style, rightSide);
        table.BorderBottom = reading_.formats.borderOf(style, bottomSide);
        table.BorderLeft = reading_.formats.borderOf(style, leftSide);
        return table;
    }

    void placeBesideText(RtfTableProperty& table) const {
        const Sides<Length>& margin = parts_.style->margin;
        constexpr int leastDistance = 100;
        const auto distance = [&](Side side) { return std::max(toTwips(margin[side], outer_.width()), 0); };
        table.Indent = table.RowAlignment = {};
        table.HorizontalAnchor = RtfFrame::HorizontalColumn;
        const bool isLeft = parts_.floating == Float::left;
        if ((isLeft ? outer_.left : outer_.right) == 0) {
            table.HorizontalAlign = isLeft ? RtfFrame::Left : RtfFrame::Right;
        } else {
            table.X = outer_.left + (isLeft ? 0 : outer_.width() - *table.Width);
        }
        table.VerticalAnchor = RtfFrame::VerticalParagraph;
        table.Y = 1;  // 0 would be no place
        table.NoOverlap = 1;
        table.WrapTop = distance(topSide);
        // No text stands between the float and the edge of its block.
        table.WrapRight = isLeft ? std::max(distance(rightSide), leastDistance) : std::max(outer_.right, 0);
        table.WrapBottom = distance(bottomSide);
        table.WrapLeft = isLeft ? std::max(outer_.left, 0) : std::max(distance(leftSide), leastDistance);
    }

    void addRow(const TableParts::Row& source, const TableGrid::Row& places) {
        if (source.style->display == Display::row) reading_.addedTexts.count(source.element.parent(), *source.style);
        RtfRowProperty property;
        static_cast<RtfTableProperty&>(property) = *table_.Property;
        if (source.isHeader) property.Header = 1;
        const int height = heightOf(source);
        if (height > 0) property.Height = height;
        if (isSpacer(source)) property.Height = -std::max<int>(height, twipsPerPixel);
        if (property != *rowAbove_) rowAbove_ = std::move(property);
        RtfTableRow& row = table_.Rows.emplace_back();
        row.Property = rowAbove_;
        for (const TableGrid::Cell& place : places) row.Cells.push_back(cellAt(place, source));
    }

    int heightOf(const TableParts::Row& row) const {
        int height = row.style->display == Display::row ? toTwips(row.style->height, 0) : 0;
        for (const TableParts::Cell& cell : row.cells) {
            if (!cell.element.attribute("rowspan")) height = std::max(height, toTwips(cell.style->height, 0));
        }
        return std::min(height, static_cast<int>(reading_.textArea.height / 2));
    }

    RtfTableCell cellAt(const TableGrid::Cell& place, const TableParts::Row& row) {
        const auto cells = std::span(row.cells).subspan(place.first, place.count);
        const ComputedStyle& style = cells.empty() ? *row.style : *cells.front().style;
        const std::optional<Color> ground =
            cells.empty() || !cells.front().ground ? backgroundOf(style) : cells.front().ground;
        const int width = widthOf(place.column, place.columns);
        Shared<RtfCellProperty>& above = above_[place.column];
        Shared<RtfCellProperty> property = above;
        if (place.merge == TableGrid::Merge::continues) {
            property.edit().VMergeFirst.reset();
            property.edit().VMerged = 1;
        } else if (RtfCellProperty own = cellProperty(style, ground, row, place); own != *above) {
            property = above = std::move(own);
        }
        const int padding = static_cast<int>(*property->MarginLeft + *property->MarginRight);
        Box area{.style = &style, .areaWidth = std::max(width - padding, narrowestText)};
        area.ground = ground.value_or(outer_.ground);
        area.isInOnlyRow = parts_.rows.size() == 1;
        for (const TableParts::Cell& cell : cells) area.longestWord = std::max(area.longestWord, wordBesideSign(cell));
        return {readCell_(cells, area), property};
    }

    /// The longest word in a cell with lists, else 0.
    int wordBesideSign(const TableParts::Cell& cell) const {
        if (!cell.element.find_node([](pugi::xml_node node) { return isOneOf(node.name(), {"ul", "ol"}); })) return 0;
        return static_cast<int>(std::ceil(measure(cell, {precision_, false}).letters));
    }

    RtfCellProperty cellProperty(const ComputedStyle& style, std::optional<Color> ground, const TableParts::Row& row,
                                 const TableGrid::Cell& place) {
        RtfCellProperty cell;
        cell.Width = widthOf(place.column, place.columns);
        if (place.columns > 1) cell.GridSpan = place.columns;
        if (place.merge == TableGrid::Merge::begins) cell.VMergeFirst = 1;
        const int widestSide = static_cast<int>(*cell.Width / 3);
        cell.MarginTop = paddingOf(style, topSide);
        cell.MarginRight = std::min(paddingOf(style, rightSide), widestSide);
        cell.MarginBottom = paddingOf(style, bottomSide);
        cell.MarginLeft = std::min(paddingOf(style, leftSide), widestSide);
        if (place.count > 0)
            cell.MarginRight = std::max<std::int64_t>(*cell.MarginRight, roomBehind(row.cells[place.first], place));
        cell.WidthUnit = cell.MarginTopUnit = cell.MarginRightUnit = cell.MarginBottomUnit = cell.MarginLeftUnit =
            TableUnit::Twips;
        if (style.verticalAlign == VerticalAlign::middle) cell.VerticalAlign = RtfCellProperty::Centre;
        if (style.verticalAlign == VerticalAlign::bottom) cell.VerticalAlign = RtfCellProperty::Bottom;
        cell.BorderTop = lineOf(style, row, topSide);
        cell.BorderBottom = lineOf(style, row, bottomSide);
        cell.BorderLeft = reading_.formats.borderOf(style, leftSide);
        cell.BorderRight = reading_.formats.borderOf(style, rightSide);
        cell.Shading = reading_.formats.shadingOf(ground);
        return cell;
    }

    /// What stays empty behind an element that is narrower than its column.
    int roomBehind(const TableParts::Cell& cell, const TableGrid::Cell& place) const {
        const int tableWidth = widthOf(0, grid_.columns());
        const int own = toTwips(cell.width, tableWidth);
        if (own <= 0) return 0;
        const double longestWord = wishOf(cell, place, tableWidth, {precision_}).content.unbroken;
        return widthOf(place.column, place.columns) - std::max(own, static_cast<int>(std::ceil(longestWord)));
    }

    /// The cell's own, else that of its row or of the group whose first or last row that is.
    RtfBorder lineOf(const ComputedStyle& cell, const TableParts::Row& row, Side side) const {
        const bool isFirst = &row == parts_.rows.data() || (&row - 1)->rowsToGroupEnd == 1;
        const bool isAtGroupEdge = side == topSide ? isFirst : row.rowsToGroupEnd == 1;
        for (const ComputedStyle* part = &cell; isPartOfTable(part); part = part->parent) {
            if (part->display == Display::rowGroup && !isAtGroupEdge) break;
            if (part->border[side].isVisible()) return reading_.formats.borderOf(*part, side);
        }
        return {};
    }

    std::optional<Color> backgroundOf(const ComputedStyle& cell) const {
        for (const ComputedStyle* part = &cell; isPartOfTable(part); part = part->parent) {
            if (part->backgroundColor) return part->backgroundColor;
        }
        return parts_.style->backgroundColor ? parts_.style->backgroundColor : outer_.shading();
    }

    const TableParts& parts_;
    const Box& outer_;
    Reading& reading_;
    const CellReader& readCell_;
    const TableGrid grid_;
    LetterWidths::Precision precision_ = LetterWidths::Precision::roughly;
    std::vector<Shared<RtfCellProperty>> above_;  // the last cell that began in each column
    Shared<RtfRowProperty> rowAbove_;
    RtfTable table_;
};

}  // namespace

void makeTable(const TableParts& parts, const Box& outer, Reading& reading, const CellReader& readCell,
               const TableReceiver& receive, bool mayBeInParts) {
    TableMaker(parts, outer, reading, readCell).make(receive, mayBeInParts);
}

}  // namespace folioport::html
