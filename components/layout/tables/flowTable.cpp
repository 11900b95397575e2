/*
 * Fills a space with as many rows as find room and returns their boxes with the token for the
 * rest. flowTable() builds the frame once and tries flowRows() with ever weaker rules, but goes
 * past the first try only at the top of a space; elsewhere it hands back the token it was given.
 * Each try lays out the header, then the token's row with the force allowed, then further rows
 * without any.
 */
#include "components/layout/tables/flowTable.h"

#include <numeric>

#include "components/layout/flow/keeps.h"
#include "components/layout/tables/TableMeasures.h"
#include "components/layout/tables/tableBoxes.h"

namespace folioport::layout {
namespace {

using Force = RowLayout::Force;

/// One try at filling a space with rows.
struct TableAttempt {
    Force force = Force::nothing;
    bool repeatsHeader = true;
};

/// Rows that keep with the one that found no room leave with it. An empty column keeps them when they are all it has.
void dropKeptRows(const Table& table, std::size_t leading, bool atTop, RowLayout& layout) {
    std::size_t staying = layout.rows().size();
    while (staying > leading && keepsWithNext(table.rows[layout.rows()[staying - 1].row])) --staying;
    if (staying == leading && atTop) return;
    while (layout.rows().size() > staying) layout.dropLastRow();
}

/// The header stands above the first row of the table, and above any row that follows it.
std::size_t headerRowsAbove(const BreakToken& from, const TableFrame& frame, const Space& space) {
    const std::size_t rows = space.story == Space::Story::body ? frame.table.headerRows : 0;
    // A space that begins inside the header, or with the rest of its first row, repeats nothing.
    return from.row >= rows || (from.row == 0 && !from.inner) ? rows : 0;
}

/// Nothing when no more than the header finds room.
std::optional<Flowed> flowRows(const TableFrame& frame, const BreakToken& from, const TableAttempt& attempt,
                               const Space& space, const LayoutContext& context) {
    RowLayout layout(frame, space, context);
    const std::size_t header = attempt.repeatsHeader ? headerRowsAbove(from, frame, space) : 0;
    for (std::size_t row = 0; row < header; ++row) {
        if (!layout.add(row, {}, Force::nothing) || !layout.rows().back().complete) return std::nullopt;
    }

    // At the start of the table the loop above has set the header rows already, so row 0 of the
    // token gives way to the first one after them.
    std::size_t row = std::max(from.row, header);
    if (!layout.add(row, from, attempt.force)) return std::nullopt;
    while (layout.rows().back().complete && frame.table.has(++row)) {
        if (layout.add(row, {}, Force::nothing)) continue;
        dropKeptRows(frame.table, header, space.atTop, layout);
        break;
    }
    if (layout.rows().size() == header) return std::nullopt;

    const RowSlice& last = layout.rows().back();
    Flowed flowed{.height = last.bottom + frame.roomBelow(last.row)};
    // A forced row may reach out of the space; the last try then gives it the header's room as
    // well.
    if (header > 0 && flowed.height > space.height) return std::nullopt;
    flowed.next = layout.finish();
    flowed.boxes = tableBoxes(frame, layout);
    return flowed;
}

}  // namespace

Flowed flowTable(const Table& table, const BreakToken& from, const Space& space, const LayoutContext& context) {
    if (table.rows.empty() || table.grid.empty()) return {};
    const TableFrame frame(table, from.row, space, context);
    // The last try has no header and forces its first row, so at the top of a space it always
    // returns something.
    for (const TableAttempt attempt :
         {TableAttempt{}, {Force::splitting}, {Force::everything}, {Force::everything, false}}) {
        if (auto flowed = flowRows(frame, from, attempt, space, context)) return std::move(*flowed);
        if (!space.atTop) break;
    }
    return {.next = from};
}

ContentWidths widthsOf(const Table& table, const LayoutContext& context) {
    const auto widthWith = [&](Length available) {
        // With a text width of 0, percentages come to 0 and count as no width.
        const std::vector<Length>& widths = context.tables.widthsOf(table, 0, {0, available, unbounded}, context);
        return std::accumulate(widths.begin(), widths.end(), std::max<Length>(table.indent, 0));
    };
    constexpr Length widestPaper = points(1584);
    // Unless the table has a width of its own, no room presses the columns to their minimum, and
    // the widest paper lets them have what they prefer.
    return {widthWith(0), widthWith(widestPaper)};
}

}  // namespace folioport::layout
