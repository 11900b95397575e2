#include "components/rtf/docxreader/properties/OOXConditionalFormatReader.h"

#include <array>
#include <charconv>

#include "components/rtf/docxreader/elements.h"
#include "components/rtf/words/tables/tableFields.h"

namespace folioport {
namespace {

struct LookField {
    Number RtfTableProperty::*member;
    const char* attribute;
    unsigned bit;
};
constexpr auto lookFields = std::to_array<LookField>({
    {&RtfTableProperty::LookHeaderRows, "w:firstRow", 0x20},
    {&RtfTableProperty::LookLastRow, "w:lastRow", 0x40},
    {&RtfTableProperty::LookHeaderColumns, "w:firstColumn", 0x80},
    {&RtfTableProperty::LookLastColumn, "w:lastColumn", 0x100},
    {&RtfTableProperty::LookNoRowBand, "w:noHBand", 0x200},
    {&RtfTableProperty::LookNoColumnBand, "w:noVBand", 0x400},
});

// The digits of a w:val, from the left.
constexpr auto conditionDigits = std::to_array<bool CellConditionFlags::*>({
    &CellConditionFlags::FirstRow,
    &CellConditionFlags::LastRow,
    &CellConditionFlags::FirstColumn,
    &CellConditionFlags::LastColumn,
    &CellConditionFlags::OddColumnBand,
    &CellConditionFlags::EvenColumnBand,
    &CellConditionFlags::OddRowBand,
    &CellConditionFlags::EvenRowBand,
    &CellConditionFlags::TopRightCell,
    &CellConditionFlags::TopLeftCell,
    &CellConditionFlags::BottomRightCell,
    &CellConditionFlags::BottomLeftCell,
});

// The rows or columns between the first and the last one that have formats of their own.
struct Bands {
    std::ptrdiff_t first;
    std::ptrdiff_t last;
    std::ptrdiff_t size;

    bool has(std::ptrdiff_t index) const { return index >= first && index <= last; }
    bool isOdd(std::ptrdiff_t index) const { return (index - first) / size % 2 == 0; }
    bool begins(std::ptrdiff_t index) const { return (index - first) % size == 0; }
    bool ends(std::ptrdiff_t index) const { return index == last || begins(index + 1); }
};

Bands bandsOf(std::ptrdiff_t count, Number hasFirst, Number hasLast, Number size) {
    return {hasFirst == 1, count - 1 - (hasLast == 1), std::max<std::ptrdiff_t>(size.value_or(1), 1)};
}
Bands rowBands(const RtfTableProperty& table, const CellPosition& position) {
    return bandsOf(position.rowCount, table.LookHeaderRows, table.LookLastRow, table.RowBandSize);
}
Bands columnBands(const RtfTableProperty& table, const CellPosition& position) {
    return bandsOf(position.columnCount, table.LookHeaderColumns, table.LookLastColumn, table.ColumnBandSize);
}

}  // namespace

void OOXTableLookReader::Parse(pugi::xml_node node, RtfTableProperty& property) {
    const std::string_view value = valueOf(node);
    unsigned bits = 0;
    std::from_chars(value.data(), value.data() + value.size(), bits, 16);
    for (const LookField& field : lookFields) {
        const std::string_view flag = valueOf(node, field.attribute);
        const bool isSet = value.empty() ? !flag.empty() && isOn(flag) : (bits & field.bit) != 0;
        if (isSet) property.*field.member = 1;
    }
}

CellConditionFlags OOXConditionalFormatReader::Parse(pugi::xml_node node) {
    CellConditionFlags flags;
    const std::string_view digits = valueOf(node);
    if (digits.size() == conditionDigits.size()) {
        for (std::size_t i = 0; i < digits.size(); ++i) flags.*conditionDigits[i] = digits[i] != '0';
        return flags;
    }
    for (const pugi::xml_attribute attribute : node.attributes())
        for (const ConditionField& condition : conditionFields)
            if (condition.attribute == attribute.name()) flags.*condition.member = isOn(attribute.value());
    return flags;
}

CellConditionFlags rowConditions(const RtfTableProperty& table, const CellPosition& position) {
    CellConditionFlags flags;
    flags.FirstRow = table.LookHeaderRows == 1 && position.row == 0;
    flags.LastRow = table.LookLastRow == 1 && position.row == position.rowCount - 1;
    const Bands bands = rowBands(table, position);
    if (table.LookNoRowBand != 1 && bands.has(position.row)) {
        flags.OddRowBand = bands.isOdd(position.row);
        flags.EvenRowBand = !flags.OddRowBand;
    }
    return flags;
}

CellConditionFlags columnConditions(const RtfTableProperty& table, const CellPosition& position) {
    CellConditionFlags flags;
    flags.FirstColumn = table.LookHeaderColumns == 1 && position.column == 0;
    flags.LastColumn = table.LookLastColumn == 1 && position.column == position.columnCount - 1;
    const Bands bands = columnBands(table, position);
    if (table.LookNoColumnBand != 1 && bands.has(position.column)) {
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

unsigned edgesOf(const RtfTableProperty& table, const CellPosition& position) {
    const Bands rows = rowBands(table, position);
    const Bands columns = columnBands(table, position);
    unsigned edges = 0;
    for (const bool edge :
         {position.row == 0, position.row == position.rowCount - 1, position.column == 0,
          position.column == position.columnCount - 1, rows.has(position.row),
          rows.has(position.row) && rows.begins(position.row), rows.has(position.row) && rows.ends(position.row),
          columns.has(position.column), columns.has(position.column) && columns.begins(position.column),
          columns.has(position.column) && columns.ends(position.column)})
        edges = edges * 2 + edge;
    return edges;
}

}  // namespace folioport
