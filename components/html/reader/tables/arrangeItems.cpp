#include "components/html/reader/tables/arrangeItems.h"

#include <algorithm>
#include <functional>
#include <numeric>

#include "components/html/reader/Reading.h"
#include "components/html/reader/tables/measureContent.h"
#include "components/html/tree/names.h"
#include "components/html/tree/neighboursOf.h"
#include "platform/text/utf8.h"

namespace folioport::html {

namespace {

struct Item {
    pugi::xml_node node;
    const ComputedStyle* style;  // null for a text
};

struct Columns {
    std::vector<Length> widths;
    std::vector<float> shares;

    std::size_t count() const { return widths.size(); }
    void add(Length width, float share) {
        widths.push_back(width);
        shares.push_back(share);
    }
    bool haveShares() const {
        return std::ranges::any_of(shares, [](float share) { return share > 0; });
    }
};

bool isSeenWithoutText(pugi::xml_node node) {
    return isOneOf(node.name(), {"img", "svg", "math", "input", "select", "textarea", "hr"});
}

/// In bytes; a node counts as one more. Nothing for more than `most`, and 0 for what can't be seen.
std::optional<std::size_t> lengthUpTo(std::size_t most, pugi::xml_node element) {
    std::size_t length = 0;
    bool isSeen = isSeenWithoutText(element);
    const auto isBeyond = [&](pugi::xml_node node) {
        const std::size_t text = trim(node.value()).size();
        isSeen |= text > 0 || isSeenWithoutText(node);
        return (length += text + 1) > most;
    };
    if (isBeyond(element) || element.find_node(isBeyond)) return std::nullopt;
    return isSeen ? length : 0;
}

bool floatsRight(const Item& item) { return item.style && item.style->floating == Float::right; }

/// Those that can be seen, the ones that float to the right last; none when one is too long or has a place of its own.
std::vector<Item> itemsOf(pugi::xml_node container, const ComputedStyle& style, std::size_t longest, Reading& reading) {
    constexpr std::size_t mostItems = 2000;
    std::vector<Item> items;
    for (const pugi::xml_node child : container.children()) {
        const bool isElement = child.type() == pugi::node_element;
        const ComputedStyle* own = isElement ? reading.styleIfSeen(child, style) : nullptr;
        if (isElement && !own) continue;
        const std::optional<std::size_t> length = lengthUpTo(longest, child);
        if (!length || items.size() == mostItems || (own && own->gridSpan == 0)) return {};
        if (*length > 0) items.push_back({child, own});
    }
    if (style.items.areFloats) std::ranges::reverse(std::ranges::stable_partition(items, std::not_fn(floatsRight)));
    return items;
}

bool isPushedAway(const ComputedStyle& style) {
    return style.margin[leftSide].isAutomatic() || style.margin[rightSide].isAutomatic();
}

bool isLineOfItems(pugi::xml_node container, const ComputedStyle& style, Reading& reading);

bool isPieceOfLine(pugi::xml_node element, const ComputedStyle& style, Reading& reading) {
    const std::string_view name = element.name();
    const bool hasSign = style.display == Display::listItem && style.listMarker.format != NumberFormat::None;
    if (hasSign || headingLevelOf(name) > 0 || isOneOf(name, {"br", "hr", "table", "pre"})) return false;
    if (style.arrangesItems()) return isLineOfItems(element, style, reading);
    std::size_t pieces = 0, blocks = 0;
    for (const pugi::xml_node child : element.children()) {
        const bool isElement = child.type() == pugi::node_element;
        const ComputedStyle* own = isElement ? reading.styleIfSeen(child, style) : nullptr;
        if (isElement ? !own : trim(child.value()).empty()) continue;
        ++pieces;
        if (!own) continue;
        blocks += own->display != Display::inlined;
        if (!isPieceOfLine(child, *own, reading)) return false;
    }
    return blocks == 0 || pieces == 1;
}

/// What an item takes before the room that is left is shared.
const Length& basisOf(const Item& item) {
    static const Length ofContent{0, Length::Unit::automatic};
    if (!item.style) return ofContent;
    return item.style->basis.isAutomatic() ? item.style->width : item.style->basis;
}

bool isLineOfItems(pugi::xml_node container, const ComputedStyle& style, Reading& reading) {
    constexpr std::size_t longestPiece = 100;  // about a line: longer ones are columns
    if (style.display != Display::flex || style.items.isColumn) return false;
    const std::vector<Item> items = itemsOf(container, style, longestPiece, reading);
    if (items.empty() || (items.size() > 1 && style.items.spread == Spread::apart)) return false;
    return std::ranges::all_of(items, [&](const Item& item) {
        return !item.style || (item.style->growth == 0 && basisOf(item).unit != Length::Unit::percent &&
                               !isPushedAway(*item.style) && isPieceOfLine(item.node, *item.style, reading));
    });
}

/// How many items stand in each row; 0 where the rows differ.
std::size_t itemsInRow(std::span<const Item> items, const ComputedStyle& style, double width, Reading& reading) {
    if (!style.items.mayWrap) return items.size();
    constexpr double tolerance = 1.005;
    const auto widthOf = [&](const Item& item) {
        const Length& basis = basisOf(item);
        if (!basis.isAutomatic()) return basis.resolve(width);
        const Measuring measuring{.precision = LetterWidths::Precision::roughly};
        return measureItem(item.node, style, measuring, reading).line / document::twipsInPoint;
    };
    std::size_t perRow = 0, inRow = 0;
    double used = 0;
    for (const Item& item : items) {
        const double own = widthOf(item);
        if (inRow > 0 && used + own > width * tolerance) {
            if (perRow > 0 && inRow != perRow) return 0;
            perRow = std::exchange(inRow, 0);
            used = 0;
        }
        ++inRow;
        used += own + style.items.gap.resolve(width);
    }
    return perRow == 0 ? inRow : inRow > perRow ? 0 : perRow;
}

Columns flexColumns(std::span<const Item> items, const ComputedStyle& style, double width, Reading& reading) {
    Columns columns;
    const std::size_t count = itemsInRow(items, style, width, reading);
    const std::span<const Item> row = items.first(count);
    const auto sharesAll = [](const Item& item) {
        return item.style && item.style->growth > 0 && !basisOf(item).isAutomatic() && basisOf(item).value == 0;
    };
    const bool isShared = std::ranges::all_of(row, sharesAll);
    for (const Item& item : row) columns.add(isShared ? Length() : basisOf(item), item.style ? item.style->growth : 0);
    if (columns.haveShares()) return columns;
    for (std::size_t column = 0; column < count; ++column) {
        if (!row[column].style) continue;
        if (column > 0 && row[column].style->margin[leftSide].isAutomatic()) columns.shares[column - 1] = 1;
        if (row[column].style->margin[rightSide].isAutomatic()) columns.shares[column] = 1;
    }
    return columns;
}

Columns gridColumns(std::size_t itemCount, const ComputedStyle& style, double width) {
    Columns columns;
    if (!style.items.columns) return columns;
    for (const GridColumn& column : *style.items.columns) {
        const double gap = style.items.gap.resolve(width);
        const double own = std::max(column.width.resolve(width), 1.0) + gap;
        const double times = column.isRepeated ? std::clamp((width + gap) / own, 1.0, 1.0 * itemCount) : 1;
        for (int time = 1; time <= times; ++time) columns.add(column.share > 0 ? Length() : column.width, column.share);
    }
    if (columns.haveShares() || style.items.spread != Spread::toStart) return columns;
    for (std::size_t column = 0; column < columns.count(); ++column)
        columns.shares[column] = columns.widths[column].isAutomatic() ? 1 : 0;
    return columns;
}

Spread spreadOf(std::span<const Item> items, const ComputedStyle& style) {
    if (!style.items.areFloats || !floatsRight(items.back())) return style.items.spread;
    return floatsRight(items.front()) ? Spread::toEnd : Spread::apart;
}

/// Gives the room that no item takes to the columns beside which a browser leaves it.
void spreadOut(Columns& columns, Spread spread) {
    if (columns.haveShares()) return;
    const std::size_t last = columns.count() - 1;
    if (spread == Spread::toStart || spread == Spread::toCenter) columns.shares[last] = 1;
    if (spread == Spread::toEnd || spread == Spread::toCenter) columns.shares[0] = 1;
    if (spread == Spread::apart) std::fill_n(columns.shares.begin(), last, 1.0f);
}

/// Where all columns are shares of the whole, no content changes them.
void fixShares(Columns& columns) {
    const float sum = std::accumulate(columns.shares.begin(), columns.shares.end(), 0.0f);
    for (std::size_t column = 0; column < columns.count(); ++column) {
        if (columns.shares[column] <= 0 || columns.widths[column] != Length()) return;
    }
    for (std::size_t column = 0; column < columns.count(); ++column)
        columns.widths[column] = {100 * columns.shares[column] / sum, Length::Unit::percent};
}

int spanOf(const Item& item, int columns) {
    const int span = item.style ? item.style->gridSpan : 1;
    return span < 0 ? columns : std::min(span, columns);
}

std::vector<std::span<const Item>> rowsOf(std::span<const Item> items, int columns) {
    std::vector<std::span<const Item>> rows;
    int used = columns;
    for (std::size_t index = 0; index < items.size(); ++index) {
        const int span = spanOf(items[index], columns);
        if (used + span > columns) {
            rows.push_back(items.subspan(index, 0));
            used = 0;
        }
        rows.back() = {rows.back().data(), rows.back().size() + 1};
        used += span;
    }
    return rows;
}

/// As the columns and menus of older pages are made.
bool holdsOnlyFloats(pugi::xml_node element, const ComputedStyle& style, Reading& reading) {
    if (style.display != Display::block) return false;
    std::size_t count = 0;
    for (const pugi::xml_node child : element.children()) {
        const bool isElement = child.type() == pugi::node_element;
        if (!isElement && trim(child.value()).empty()) continue;
        const ComputedStyle* own = isElement ? reading.styleIfSeen(child, style) : nullptr;
        if (isElement && (!own || (count > 0 && lengthUpTo(1, child) == 0))) continue;
        if (!own || own->floating == Float::none) return false;
        ++count;
    }
    return count > 1;
}

/// Whether others float to the left beside it, as columns below a heading and the pictures of a gallery do. Round one
/// after the other text would run as if they were one below the other.
bool isInRowOfFloats(pugi::xml_node element, const ComputedStyle& style, Reading& reading) {
    return style.floating == Float::left && std::ranges::any_of(neighboursOf(element), [&](pugi::xml_node beside) {
               const bool isElement = beside.type() == pugi::node_element;
               const ComputedStyle* own = isElement ? reading.styleIfSeen(beside, *style.parent) : nullptr;
               return own && own->floating == Float::left;
           });
}

/// A row of floats wraps as the items of a flex container do.
const ComputedStyle& asRow(const ComputedStyle& container, Reading& reading) {
    constexpr int variant = 17;
    return reading.variantOf(container, variant, [](ComputedStyle& row) {
        row.display = Display::flex;
        row.items = {.mayWrap = true, .areFloats = true};
    });
}

/// Whether a cell is at that side of its table.
using Edges = Sides<bool>;

/// Of the cell round an item. The container's padding lies in the outer ones.
const ComputedStyle& cellStyle(const ComputedStyle& container, const Edges& edges, Reading& reading) {
    const int variant = 1 + edges[topSide] + 2 * edges[rightSide] + 4 * edges[bottomSide] + 8 * edges[leftSide];
    return reading.variantOf(container, variant, [&](ComputedStyle& cell) {
        for (const Side side : {topSide, rightSide, bottomSide, leftSide}) {
            if (!edges[side]) cell.padding[side] = side == leftSide ? container.items.gap : Length();
        }
        cell.margin = {};
        cell.border = {};
        cell.backgroundColor.reset();
        cell.width = cell.maxWidth = cell.height = {0, Length::Unit::automatic};
        cell.verticalAlign = container.items.align;
        const bool isPushed = container.items.spread == Spread::toEnd || container.items.spread == Spread::toCenter;
        if (edges[leftSide] && isPushed && cell.textAlign == TextAlign::start) cell.textAlign = TextAlign::end;
    });
}

}  // namespace

const ComputedStyle& withItems(pugi::xml_node element, const ComputedStyle& given, Reading& reading) {
    const ComputedStyle& style = holdsOnlyFloats(element, given, reading) ? asRow(given, reading) : given;
    if (!style.arrangesItems() || !isLineOfItems(element, style, reading)) return style;
    return reading.variantOf(style, 0, [](ComputedStyle& line) {
        line.display = Display::block;
        line.joinsItems = true;
        if (line.items.spread == Spread::toCenter) line.textAlign = TextAlign::center;
        if (line.items.spread == Spread::toEnd) line.textAlign = TextAlign::end;
    });
}

std::unique_ptr<TableParts> floatAsTable(pugi::xml_node element, const ComputedStyle& style, double width,
                                         Reading& reading) {
    constexpr std::size_t longestFloat = 6000;
    constexpr double widestShare = 0.6;
    constexpr int variant = 18;
    const bool isPicture = element.name() == std::string_view("img");
    // A floating piece of a line is a date or a large initial.
    if (style.floating == Float::none || (style.display == Display::inlined && !isPicture)) return nullptr;
    if (isInRowOfFloats(element, style, reading) || lengthUpTo(longestFloat, element).value_or(0) == 0) return nullptr;
    const double own = style.width.isAutomatic()
                           ? measureItem(element, *style.parent, {}, reading).line / document::twipsInPoint
                           : style.width.resolve(width);
    if (own > width * widestShare) return nullptr;
    std::unique_ptr<TableParts> table = tablePartsOf(element, style, reading);
    if (!table) {
        const ComputedStyle& cell = reading.variantOf(*style.parent, variant, [](ComputedStyle& plain) {
            plain.display = Display::block;
            plain.padding = plain.margin = {};
            plain.border = {};
            plain.backgroundColor.reset();
            plain.width = plain.maxWidth = plain.height = {0, Length::Unit::automatic};
        });
        const TableParts::Row row{.style = &cell, .cells = {{element, &cell, 1}}, .rowsToGroupEnd = 1};
        table = std::make_unique<TableParts>(TableParts{element, &cell, {row}, {style.width}});
    }
    table->floating = style.floating;
    return table;
}

std::unique_ptr<TableParts> arrangeItems(pugi::xml_node container, const ComputedStyle& style, double width,
                                         Reading& reading) {
    constexpr std::size_t longestItem = 3000;
    if (!style.arrangesItems() || (style.display == Display::flex && style.items.isColumn)) return nullptr;
    const std::vector<Item> items = itemsOf(container, style, longestItem, reading);
    if (items.size() < 2) return nullptr;
    Columns columns = style.display == Display::grid ? gridColumns(items.size(), style, width)
                                                     : flexColumns(items, style, width, reading);
    if (columns.count() < 2) return nullptr;
    spreadOut(columns, spreadOf(items, style));
    fixShares(columns);

    auto table = std::make_unique<TableParts>(TableParts{container, &style});
    table->columnWidths = columns.widths;
    table->columnShares = columns.shares;
    const int count = static_cast<int>(columns.count());
    const std::vector<std::span<const Item>> rows = rowsOf(items, count);
    for (const std::span<const Item>& row : rows) {
        TableParts::Row& added = table->rows.emplace_back(TableParts::Row{.rowsToGroupEnd = 1});
        int column = 0;
        for (const Item& item : row) {
            const int span = spanOf(item, count);
            const Edges edges{&row == &rows.front(), column + span == count, &row == &rows.back(), column == 0};
            const bool isStretched = item.style && style.items.align == VerticalAlign::top;
            added.cells.push_back({item.node, &cellStyle(style, edges, reading), span,
                                   isStretched ? item.style->backgroundColor : std::nullopt});
            column += span;
        }
        added.style = added.cells.front().style;
    }
    return table;
}

}  // namespace folioport::html
