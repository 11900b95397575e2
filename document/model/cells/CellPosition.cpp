/*
 * Works out which conditional formats of a table style a cell meets, from its place and the look
 * settings of its table. The range of the bands comes first; the row and column conditions test
 * the cell against it, and the corners join both axes. edgesOf packs its answers from the same
 * ranges into one number.
 */
#include "document/model/cells/CellPosition.h"

#include "document/model/cells/RtfTableProperty.h"

namespace folioport::document {
namespace {

struct BandLook {
    Number hasFirst;
    Number hasLast;
    Number hasNoBands;
    Number size;
};

// Five rows with a header, a last row and band size 1 have bands from index 1 to 3. An unset size
// counts as 1.
Bands bandsOf(std::ptrdiff_t count, const BandLook& look) {
    const std::ptrdiff_t first = look.hasFirst == 1;
    const std::ptrdiff_t size = look.size.value_or(1);
    // The last index lies before the first, so has() finds nothing. The size is 1 because isOdd
    // and startOf divide by it, and the table's own may be 0.
    if (look.hasNoBands == 1 || size <= 0) return {first, first - 1, 1};
    return {first, count - 1 - (look.hasLast == 1), size};
}

}  // namespace

Bands rowBands(const RtfTableProperty& table, const CellPosition& position) {
    return bandsOf(position.rowCount,
                   {table.LookHeaderRows, table.LookLastRow, table.LookNoRowBand, table.RowBandSize});
}

Bands columnBands(const RtfTableProperty& table, const CellPosition& position) {
    return bandsOf(position.columnCount,
                   {table.LookHeaderColumns, table.LookLastColumn, table.LookNoColumnBand, table.ColumnBandSize});
}

CellConditionFlags rowConditions(const RtfTableProperty& table, const CellPosition& position) {
    CellConditionFlags flags;
    flags.FirstRow = table.LookHeaderRows == 1 && position.row == 0;
    flags.LastRow = table.LookLastRow == 1 && position.row == position.rowCount - 1;
    if (const Bands bands = rowBands(table, position); bands.has(position.row)) {
        flags.OddRowBand = bands.isOdd(position.row);
        flags.EvenRowBand = !flags.OddRowBand;
    }
    return flags;
}

// The row's conditions serve only to find the corners and stay out of the result, so a cell's full
// set needs rowConditions too.
CellConditionFlags columnConditions(const RtfTableProperty& table, const CellPosition& position) {
    CellConditionFlags flags;
    flags.FirstColumn = table.LookHeaderColumns == 1 && position.column == 0;
    flags.LastColumn = table.LookLastColumn == 1 && position.column == position.columnCount - 1;
    if (const Bands bands = columnBands(table, position); bands.has(position.column)) {
        flags.OddColumnBand = bands.isOdd(position.column);
        flags.EvenColumnBand = !flags.OddColumnBand;
    }
    const CellConditionFlags row = rowConditions(table, position);
    flags.TopLeftCell = row.FirstRow && flags.FirstColumn;
    flags.TopRightCell = row.FirstRow && flags.LastColumn;
    flags.BottomLeftCell = row.LastRow && flags.FirstColumn;
    flags.BottomRightCell = row.LastRow && flags.LastColumn;
    return flags;
}

// Packs ten answers into bits, the row's five above the column's five. Row 0 of three, with no
// look set and band size 1, gives 1, 0, 1, 1, 1, which is 23.
unsigned edgesOf(const RtfTableProperty& table, const CellPosition& position) {
    unsigned edges = 0;
    const auto add = [&edges](std::ptrdiff_t index, std::ptrdiff_t count, const Bands& bands) {
        const bool isBanded = bands.has(index);
        // Without isBanded, a header at index 0 would count as the start of a band when the size
        // is 1.
        for (const bool edge : {index == 0, index == count - 1, isBanded, isBanded && bands.startOf(index) == index,
                                isBanded && bands.endOf(index) == index})
            edges = edges * 2 + edge;
    };
    add(position.row, position.rowCount, rowBands(table, position));
    add(position.column, position.columnCount, columnBands(table, position));
    return edges;
}

}  // namespace folioport::document
