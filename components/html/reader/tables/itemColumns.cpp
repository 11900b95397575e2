#include "components/html/reader/tables/itemColumns.h"

#include <algorithm>
#include <numeric>
#include <utility>

#include "components/html/reader/Reading.h"
#include "components/html/reader/tables/measureContent.h"
#include "document/model/properties/valueTexts.h"

namespace folioport::html {

namespace {

/// How many items stand in each row; 0 where the rows differ.
std::size_t itemsInRow(std::span<const Item> items, const ComputedStyle& container, double width, Reading& reading) {
    if (!container.items.mayWrap) return items.size();
    constexpr double tolerance = 1.005;
    const auto widthOf = [&](const Item& item) {
        const Length basis = item.basis();
        if (!basis.isAutomatic()) return basis.resolve(width);
        const Measuring measuring{.precision = LetterWidths::Precision::roughly};
        return measureItem(item.node, container, measuring, reading).line / document::twipsInPoint;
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
        used += own + container.items.gap.resolve(width);
    }
    return perRow == 0 ? inRow : inRow > perRow ? 0 : perRow;
}

/// An automatic margin takes the room that is left, as a share of the column beside it.
void pushApart(ItemColumns& columns, std::span<const Item> row) {
    for (std::size_t column = 0; column < row.size(); ++column) {
        if (!row[column].style) continue;
        const Sides<Length>& margin = row[column].style->margin;
        if (column > 0 && margin[leftSide].isAutomatic()) columns.shares[column - 1] = 1;
        if (margin[rightSide].isAutomatic()) columns.shares[column] = 1;
    }
}

ItemColumns flexColumns(std::span<const Item> items, const ComputedStyle& container, double width, Reading& reading) {
    const std::span<const Item> row = items.first(itemsInRow(items, container, width, reading));
    const bool isAllShared = std::ranges::all_of(row, [](const Item& item) {
        return item.style && item.style->growth > 0 && !item.basis().isAutomatic() && item.basis().value == 0;
    });
    ItemColumns columns;
    for (const Item& item : row)
        columns.add(isAllShared ? Length() : item.basis(), item.style ? item.style->growth : 0);
    if (!columns.haveShares()) pushApart(columns, row);
    return columns;
}

ItemColumns gridColumns(std::size_t itemCount, const ComputedStyle& container, double width) {
    ItemColumns columns;
    if (!container.items.columns) return columns;
    for (const GridColumn& column : *container.items.columns) {
        const double gap = container.items.gap.resolve(width);
        const double own = std::max(column.width.resolve(width), 1.0) + gap;
        const double times = column.isRepeated ? std::clamp((width + gap) / own, 1.0, 1.0 * itemCount) : 1;
        for (int time = 1; time <= times; ++time) columns.add(column.share > 0 ? Length() : column.width, column.share);
    }
    if (columns.haveShares() || container.items.spread != Spread::toStart) return columns;
    std::ranges::transform(columns.widths, columns.shares.begin(), &Length::isAutomatic);
    return columns;
}

Spread spreadOf(std::span<const Item> items, const ComputedStyle& container) {
    if (!container.items.areFloats || !items.back().floatsRight()) return container.items.spread;
    return items.front().floatsRight() ? Spread::toEnd : Spread::apart;
}

/// Gives the room that no item takes to the columns beside which a browser leaves it.
void spreadOut(ItemColumns& columns, std::span<const Item> items, bool areFloats) {
    const Spread spread = columns.spread;
    if (columns.haveShares()) return;
    if (spread == Spread::toStart || spread == Spread::toCenter) columns.shares.back() = 1;
    if (spread == Spread::toEnd || spread == Spread::toCenter) columns.shares.front() = 1;
    if (spread != Spread::apart) return;
    for (int column = 0; column + 1 < columns.count(); ++column)
        columns.shares[column] = !areFloats || (!items[column].floatsRight() && items[column + 1].floatsRight());
}

/// Where all columns are shares of the whole, no content changes them.
void fixShares(ItemColumns& columns) {
    const auto isNothing = [](const Length& width) { return width == Length(); };
    const auto isShare = [](float share) { return share > 0; };
    if (!std::ranges::all_of(columns.widths, isNothing) || !std::ranges::all_of(columns.shares, isShare)) return;
    const float sum = std::accumulate(columns.shares.begin(), columns.shares.end(), 0.0f);
    std::ranges::transform(columns.shares, columns.widths.begin(), [sum](float share) {
        return Length{100 * share / sum, Length::Unit::percent};
    });
}

}  // namespace

void ItemColumns::add(Length width, float share) {
    widths.push_back(width);
    shares.push_back(share);
}

bool ItemColumns::haveShares() const {
    return std::ranges::any_of(shares, [](float share) { return share > 0; });
}

ItemColumns columnsOf(std::span<const Item> items, const ComputedStyle& container, double width, Reading& reading) {
    ItemColumns columns = container.display == Display::grid ? gridColumns(items.size(), container, width)
                                                             : flexColumns(items, container, width, reading);
    if (columns.count() < 2) return columns;
    columns.spread = spreadOf(items, container);
    spreadOut(columns, items, container.items.areFloats);
    fixShares(columns);
    return columns;
}

}  // namespace folioport::html
