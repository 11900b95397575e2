#include "components/html/reader/tables/arrangeItems.h"

#include <algorithm>

#include "components/html/reader/Reading.h"
#include "components/html/reader/tables/asLineOrRow.h"
#include "components/html/reader/tables/itemColumns.h"

namespace folioport::html {

namespace {

int spanOf(const Item& item, int columns) {
    const int span = item.style ? item.style->gridSpan : 1;
    return span == ComputedStyle::wholeRow ? columns : std::min(span, columns);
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

/// Whether a cell is at that side of its table.
using Edges = Sides<bool>;

/// Of the cell round an item. The container's padding lies in the outer ones.
const ComputedStyle& cellStyle(const ComputedStyle& container, const Edges& edges, bool isPushed, Reading& reading) {
    const int variant =
        edges[topSide] + 2 * edges[rightSide] + 4 * edges[bottomSide] + 8 * edges[leftSide] + 16 * isPushed;
    return reading.variantOf(container, StyleVariant::cellOfItem + variant, [&](ComputedStyle& cell) {
        cell.clearBox();
        for (const Side side : {topSide, rightSide, bottomSide, leftSide}) {
            if (!edges[side]) cell.padding[side] = side == leftSide ? container.items.gap : Length();
        }
        cell.verticalAlign = container.items.align;
        if (isPushed && cell.textAlign == TextAlign::start) cell.textAlign = TextAlign::end;
    });
}

/// Whether the text of a cell touches the next column, or the edge of the container.
bool isPushedToEnd(const Item& item, const Edges& edges, Spread spread, Reading& reading) {
    if (spread != Spread::apart) return edges[leftSide] && spread != Spread::toStart;
    return edges[rightSide] && item.basis().isAutomatic() &&
           (!item.style || isPieceOfLine(item.node, *item.style, reading));
}

}  // namespace

std::unique_ptr<TableParts> arrangeItems(pugi::xml_node container, const ComputedStyle& style, double width,
                                         Reading& reading) {
    constexpr std::size_t longestItem = 3000;
    if (!style.arrangesItems() || (style.display == Display::flex && style.items.isColumn)) return nullptr;
    if (reading.looks.isUsedUp()) return nullptr;
    const std::vector<Item> items = itemsOf(container, style, longestItem, reading);
    if (items.size() < 2) return nullptr;
    const ItemColumns columns = columnsOf(items, style, width, reading);
    if (columns.count() < 2) return nullptr;

    auto table = std::make_unique<TableParts>(TableParts{container, &style});
    table->columnWidths = columns.widths;
    table->columnShares = columns.shares;
    const std::vector<std::span<const Item>> rows = rowsOf(items, columns.count());
    for (const std::span<const Item>& row : rows) {
        TableParts::Row& added = table->rows.emplace_back(TableParts::Row{.rowsToGroupEnd = 1});
        int column = 0;
        for (const Item& item : row) {
            const int span = spanOf(item, columns.count());
            const Edges edges{&row == &rows.front(), column + span == columns.count(), &row == &rows.back(),
                              column == 0};
            const bool isStretched = item.style && style.items.align == VerticalAlign::top;
            const bool isPushed = isPushedToEnd(item, edges, columns.spread, reading);
            // Where columns run from the right, programs don't agree about the sides of a cell.
            const bool leavesRoom = columns.spread == Spread::apart && !edges[rightSide] && !style.rightToLeft;
            added.cells.push_back({item.node, &cellStyle(style, edges, isPushed, reading), span,
                                   isStretched ? item.style->backgroundColor : std::nullopt,
                                   leavesRoom ? item.basis() : automatic});
            column += span;
        }
        added.style = added.cells.front().style;
    }
    return table;
}

}  // namespace folioport::html
