#include "document/model/cells/CellConditionFlags.h"

#include "document/model/cells/CellPosition.h"
#include "document/model/cells/tableFields.h"
#include "document/model/tables/RtfStyleTable.h"

namespace folioport::document {
namespace {

// A part of a table that is formatted as one: both ends belong to it.
struct Box {
    std::ptrdiff_t firstColumn;
    std::ptrdiff_t lastColumn;
    std::ptrdiff_t firstRow;
    std::ptrdiff_t lastRow;

    bool holds(const CellPosition& cell) const {
        return cell.column >= firstColumn && cell.column <= lastColumn && cell.row >= firstRow && cell.row <= lastRow;
    }
};

// Cells at the edge of the box take its outer lines, the others those between cells.
template <class Record>
void applyBorders(RtfCellProperty& cell, const Record& source, const CellPosition& at, const Box& box,
                  RtfBorder Record::*insideV, RtfBorder Record::*insideH) {
    cell.BorderLeft.Merge(at.column == box.firstColumn ? source.BorderLeft : source.*insideV);
    cell.BorderRight.Merge(at.column == box.lastColumn ? source.BorderRight : source.*insideV);
    cell.BorderTop.Merge(at.row == box.firstRow ? source.BorderTop : source.*insideH);
    cell.BorderBottom.Merge(at.row == box.lastRow ? source.BorderBottom : source.*insideH);
}

}  // namespace

void CellConditionFlags::Merge(const CellConditionFlags& other) {
    for (const ConditionField& condition : conditionFields) this->*condition.member |= other.*condition.member;
}

void CellConditionFlags::ApplyTableStyle(const RtfTableStyle& style, RtfCellProperty& cell,
                                         const CellPosition& position) const {
    for (const auto& border : cellBorders) cell.*border.member = {};

    const auto [column, row, columnCount, rowCount] = position;
    const Box whole{0, columnCount - 1, 0, rowCount - 1};
    const RtfTableProperty& table = style.TableProperty;
    if (whole.holds(position))
        applyBorders(cell, table, position, whole, &RtfTableProperty::BorderVertical,
                     &RtfTableProperty::BorderHorizontal);

    const auto apply = [&](RtfTableStyle::Condition condition, const Box& box) {
        const RtfTableStyle* format = style.Conditions[condition].get();
        if (!format || !(this->*conditionFields[condition].member) || !box.holds(position)) return;
        cell.BorderDiagonalDown.Merge(format->CellProperty.BorderDiagonalDown);
        cell.BorderDiagonalUp.Merge(format->CellProperty.BorderDiagonalUp);
        applyBorders(cell, format->CellProperty, position, box, &RtfCellProperty::BorderInsideV,
                     &RtfCellProperty::BorderInsideH);
    };

    if (const Bands columns = columnBands(table, position); columns.has(column)) {
        const Box band{columns.startOf(column), columns.endOf(column), 0, whole.lastRow};
        apply(RtfTableStyle::OddColumnBand, band);
        apply(RtfTableStyle::EvenColumnBand, band);
    }
    if (const Bands rows = rowBands(table, position); rows.has(row)) {
        const Box band{0, whole.lastColumn, rows.startOf(row), rows.endOf(row)};
        apply(RtfTableStyle::OddRowBand, band);
        apply(RtfTableStyle::EvenRowBand, band);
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

}  // namespace folioport::document
