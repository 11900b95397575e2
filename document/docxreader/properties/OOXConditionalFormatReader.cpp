#include "document/docxreader/properties/OOXConditionalFormatReader.h"

#include <array>
#include <charconv>

#include "document/docxreader/elements.h"
#include "document/model/cells/tableFields.h"

namespace folioport::document {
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

}  // namespace

void OOXTableLookReader::Parse(pugi::xml_node node, RtfTableProperty& property) {
    const std::string_view value = valueOf(node);
    unsigned bits = 0;
    std::from_chars(value.data(), value.data() + value.size(), bits, 16);
    for (const LookField& field : lookFields) {
        const bool isSet = value.empty() ? hasFlag(node, field.attribute) : (bits & field.bit) != 0;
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

}  // namespace folioport::document
