#include "components/rtf/model/properties/CellConditionFlags.h"

#include <algorithm>

#include "components/rtf/model/tables/RtfStyleTable.h"
#include "components/rtf/words/tables/tableFields.h"

namespace folioport {
namespace {

struct Position {
    std::ptrdiff_t column;
    std::ptrdiff_t row;
};

// A part of a table that is formatted as one: both ends belong to it.
struct Box {
    std::ptrdiff_t firstColumn;
    std::ptrdiff_t lastColumn;
    std::ptrdiff_t firstRow;
    std::ptrdiff_t lastRow;

    bool holds(Position cell) const {
        return cell.column >= firstColumn && cell.column <= lastColumn && cell.row >= firstRow && cell.row <= lastRow;
    }
};

// Cells at the edge of the box take its outer lines, the others those between cells.
template <class Record>
void applyBorders(RtfCellProperty& cell, const Record& source, Position at, const Box& box, RtfBorder Record::*insideV,
                  RtfBorder Record::*insideH) {
    cell.BorderLeft.Merge(at.column == box.firstColumn ? source.BorderLeft : source.*insideV);
    cell.BorderRight.Merge(at.column == box.lastColumn ? source.BorderRight : source.*insideV);
    cell.BorderTop.Merge(at.row == box.firstRow ? source.BorderTop : source.*insideH);
    cell.BorderBottom.Merge(at.row == box.lastRow ? source.BorderBottom : source.*insideH);
}

// The first and last row or column of the band in which `index` lies, when the bands begin at `first`.
struct Band {
    std::ptrdiff_t first;
    std::ptrdiff_t last;
};
Band bandOf(std::ptrdiff_t index, std::ptrdiff_t first, std::ptrdiff_t last, std::ptrdiff_t size) {
    const std::ptrdiff_t start = index - (index - first) % size;
    return {start, std::min(start + size - 1, last)};
}

}  // namespace

void CellConditionFlags::Merge(const CellConditionFlags& other) {
    for (const ConditionField& condition : conditionFields) this->*condition.member |= other.*condition.member;
}

void CellConditionFlags::ApplyTableStyle(const RtfTableStyle& style, RtfCellProperty& cell, std::ptrdiff_t column,
                                         std::ptrdiff_t row, std::ptrdiff_t columnCount,
                                         std::ptrdiff_t rowCount) const {
    for (const auto& border : cellBorders) cell.*border.member = {};

    const Position at{column, row};
    const Box whole{0, columnCount - 1, 0, rowCount - 1};
    const RtfTableProperty& table = style.TableProperty;
    if (whole.holds(at))
        applyBorders(cell, table, at, whole, &RtfTableProperty::BorderVertical, &RtfTableProperty::BorderHorizontal);

    const auto apply = [&](RtfTableStyle::Condition condition, const Box& box) {
        const RtfTableStyle* format = style.Conditions[condition].get();
        if (!format || !(this->*conditionFields[condition].member) || !box.holds(at)) return;
        cell.BorderDiagonalDown.Merge(format->CellProperty.BorderDiagonalDown);
        cell.BorderDiagonalUp.Merge(format->CellProperty.BorderDiagonalUp);
        applyBorders(cell, format->CellProperty, at, box, &RtfCellProperty::BorderInsideV,
                     &RtfCellProperty::BorderInsideH);
    };

    const std::int64_t columnBandSize = table.ColumnBandSize.value_or(1);
    const std::ptrdiff_t firstBandColumn = table.LookHeaderColumns == 1;
    const std::ptrdiff_t lastBandColumn = whole.lastColumn - (table.LookLastColumn == 1);
    if (table.LookNoColumnBand != 1 && columnBandSize > 0 && column >= firstBandColumn && column <= lastBandColumn) {
        const Band band = bandOf(column, firstBandColumn, lastBandColumn, columnBandSize);
        apply(RtfTableStyle::OddColumnBand, {band.first, band.last, 0, whole.lastRow});
        apply(RtfTableStyle::EvenColumnBand, {band.first, band.last, 0, whole.lastRow});
    }
    const std::int64_t rowBandSize = table.RowBandSize.value_or(1);
    const std::ptrdiff_t firstBandRow = table.LookHeaderRows == 1;
    const std::ptrdiff_t lastBandRow = whole.lastRow - (table.LookLastRow == 1);
    if (table.LookNoRowBand != 1 && rowBandSize > 0 && row >= firstBandRow && row <= lastBandRow) {
        const Band band = bandOf(row, firstBandRow, lastBandRow, rowBandSize);
        apply(RtfTableStyle::OddRowBand, {0, whole.lastColumn, band.first, band.last});
        apply(RtfTableStyle::EvenRowBand, {0, whole.lastColumn, band.first, band.last});
    }

    const auto [left, right, top, bottom] = whole;
    apply(RtfTableStyle::LastColumn, {right, right, top, bottom});
    apply(RtfTableStyle::FirstColumn, {left, left, top, bottom});
    apply(RtfTableStyle::LastRow, {left, right, bottom, bottom});
    apply(RtfTableStyle::FirstRow, {left, right, top, top});
    apply(RtfTableStyle::TopLeftCell, {left, left, top, top});
    apply(RtfTableStyle::TopRightCell, {right, right, top, top});
    apply(RtfTableStyle::BottomLeftCell, {left, left, bottom, bottom});
    apply(RtfTableStyle::BottomRightCell, {right, right, bottom, bottom});
}

}  // namespace folioport
