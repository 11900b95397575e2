/*
 * Joins merged cells in two passes: along each row first, then down the columns, where a cell that
 * continues the one above only lengthens it. A row in the result thus keeps just the cells that
 * begin in it, and may be empty.
 */
#include "document/model/cells/mergeCells.h"

#include <algorithm>

namespace folioport::document {
namespace {

MergedRow mergeAcross(const RtfTableRow& row) {
    MergedRow cells;
    std::int64_t column = std::max<std::int64_t>(row.Property->GridBefore.value_or(0), 0);
    for (const RtfTableCell& cell : row.Cells) {
        const RtfCellProperty& property = *cell.Property;
        const std::int64_t span = std::max<std::int64_t>(property.GridSpan.value_or(1), 1);
        // A merged cell at the start of a row has nothing to join, so it begins a cell. The span
        // starts at 0 because the next step adds it.
        if (!property.Merged.isOn() || cells.empty())
            cells.push_back({&cell, &property, &property, column, 0, 1, cells.empty(), false});
        cells.back().columnSpan += span;
        cells.back().rightmost = &property;
        cells.back().endsRow = &cell == &row.Cells.back();
        column += span;
    }
    return cells;
}

}  // namespace

std::vector<MergedRow> mergeCells(const RtfTable& table) {
    std::vector<MergedRow> rows;
    std::vector<MergedCell*> above, here;  // by rising columns
    for (const RtfTableRow& row : table.Rows) {
        const MergedRow cells = mergeAcross(row);
        rows.emplace_back().reserve(cells.size());
        for (const MergedCell& cell : cells) {
            const auto upper = std::ranges::lower_bound(above, cell.column, {}, &MergedCell::column);
            if (cell.first->Property->VMerged.isOn() && upper != above.end() && (*upper)->column == cell.column &&
                (*upper)->columnSpan == cell.columnSpan) {
                ++(*upper)->rowSpan;
                (*upper)->lowest = cell.lowest;
                // Carrying the upper cell on lets a third row lengthen it again.
                here.push_back(*upper);
            } else {
                // The pointer stays valid: the row has reserved room for all its cells, and
                // growing the outer vector moves rows without moving their elements.
                here.push_back(&rows.back().emplace_back(cell));
            }
        }
        above.swap(here);
        here.clear();
    }
    return rows;
}

}  // namespace folioport::document
