#include "components/docxrenderer/tables/OpenRows.h"

#include <algorithm>

namespace folioport::docxrenderer {
namespace {

std::vector<Entries> entriesOf(std::span<const DrawnRow> rows, std::span<const Extent> columns) {
    std::vector<Entries> entries(columns.size());
    const auto firstOf = [&](const DrawnWords& words) {
        return std::ranges::upper_bound(columns, words.box.x, {}, &Extent::right) - columns.begin();
    };
    const auto endOf = [&](const DrawnWords& words) {
        return std::ranges::lower_bound(columns, words.box.right(), {}, &Extent::left) - columns.begin();
    };
    std::vector<bool> isSpanned;
    for (std::size_t row = 0; row < rows.size(); ++row) {
        isSpanned.assign(columns.size(), false);
        for (const DrawnWords& words : rows[row].words)
            if (endOf(words) > firstOf(words) + 1)
                std::fill(isSpanned.begin() + firstOf(words), isSpanned.begin() + endOf(words), true);
        for (const DrawnWords& words : rows[row].words) {
            const std::size_t place = firstOf(words);
            if (place == columns.size() || isSpanned[place]) continue;
            Entries& column = entries[place];
            if (column.empty() || column.back().row != row) {
                column.push_back({words.extent(), row, &words, &words});
            } else {
                static_cast<Extent&>(column.back()) = words.extent().joined(column.back());
                column.back().last = &words;
            }
        }
    }
    return entries;
}

}  // namespace

OpenRows::OpenRows(const DrawnPage& page, std::span<const DrawnRow> rows, std::span<const Extent> columns)
    : page(page), rows(rows), columns(columns), entries(entriesOf(rows, columns)), entryCounts(rows.size()) {
    for (const Entries& column : entries)
        for (const Entry& entry : column) ++entryCounts[entry.row];
}

bool OpenRows::hasHead() const {
    const auto areBold = [&](const DrawnRow& row) {
        return std::ranges::all_of(row.words, [&](const DrawnWords& words) { return isBold(page, words); });
    };
    return areBold(rows.front()) && !areBold(rows.back());
}

bool OpenRows::hasLines() const { return std::ranges::any_of(rows.subspan(1), &DrawnRow::isRuledOff); }

}  // namespace folioport::docxrenderer
