#pragma once

#include <array>
#include <charconv>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>

#include "components/rtf/model/Shared.h"
#include "components/rtf/words/Word.h"
#include "components/rtf/words/tables/styleFields.h"

// What readers, merges and writers do with the tables of fields.

namespace folioport {

/// The table of a record's fields, and the name under which words know it.
template <class Record>
struct FieldTable;

#define FOLIOPORT_FIELD_TABLE(Record, tableName, fieldArray)                 \
    template <>                                                              \
    struct FieldTable<Record> {                                              \
        static constexpr Table table = Table::tableName;                     \
        static constexpr std::span<const Field<Record>> fields = fieldArray; \
    };
FOLIOPORT_FIELD_TABLE(RtfCharProperty, Character, characterFields)
FOLIOPORT_FIELD_TABLE(RtfParagraphProperty, Paragraph, paragraphFields)
FOLIOPORT_FIELD_TABLE(RtfFrame, Frame, frameFields)
FOLIOPORT_FIELD_TABLE(RtfTab, Tab, tabFields)
FOLIOPORT_FIELD_TABLE(RtfTableProperty, Row, tableFields)  // for merges and writers; RTF words set an RtfRowProperty
FOLIOPORT_FIELD_TABLE(RtfRowProperty, Row, rowFields)
FOLIOPORT_FIELD_TABLE(RtfCellProperty, Cell, cellFields)
FOLIOPORT_FIELD_TABLE(RtfBorder, Border, borderFields)
FOLIOPORT_FIELD_TABLE(RtfSectionProperty, Section, sectionFields)
FOLIOPORT_FIELD_TABLE(RtfDocumentProperty, Document, documentFields)
FOLIOPORT_FIELD_TABLE(RtfInformation, Information, informationFields)
FOLIOPORT_FIELD_TABLE(RtfTime, Time, timeFields)
FOLIOPORT_FIELD_TABLE(RtfFont, Font, fontFields)
FOLIOPORT_FIELD_TABLE(RtfStyle, Style, styleFields)
FOLIOPORT_FIELD_TABLE(RtfListLevelProperty, ListLevel, listLevelFields)
FOLIOPORT_FIELD_TABLE(RtfListProperty, List, listFields)
FOLIOPORT_FIELD_TABLE(RtfListOverrideProperty, ListOverride, listOverrideFields)
FOLIOPORT_FIELD_TABLE(RtfOldList, OldList, oldListFields)
FOLIOPORT_FIELD_TABLE(RtfPicture, Picture, pictureFields)
FOLIOPORT_FIELD_TABLE(RtfOle, Object, objectFields)
FOLIOPORT_FIELD_TABLE(RtfShape, Shape, shapeFields)
FOLIOPORT_FIELD_TABLE(RtfMathSpecProp, MathSpecial, mathSpecFields)
FOLIOPORT_FIELD_TABLE(RtfMathProperty, MathProperty, mathPropertyFields)
#undef FOLIOPORT_FIELD_TABLE

/// The name of a code in WordprocessingML, or an empty text.
constexpr std::string_view nameOf(std::span<const Code> codes, Number value) {
    for (const Code& code : codes)
        if (value == code.value) return code.name;
    return {};
}

/// The code with a name, or unset.
constexpr Number codeOf(std::span<const Code> codes, std::string_view name) {
    for (const Code& code : codes)
        if (!name.empty() && code.name == name) return code.value;
    return {};
}

/// The value that a word gives a field which has the value `before`. `parameter` is unset when the word has no number.
Number valueOf(Rule rule, std::span<const Code> codes, const Word& meaning, Number parameter, Number before);

/// Sets the field that an RTF word stands for. False when the word has no meaning for the record.
template <class Record>
bool setField(Record& record, const Word& word, Number parameter) {
    static_assert(!std::is_same_v<Record, RtfTableProperty>, "RTF words set an RtfRowProperty");
    const Word* meaning = word.in(FieldTable<Record>::table);
    if (!meaning) return false;
    const Field<Record>& field = FieldTable<Record>::fields[meaning->field];
    Number& target = record.*field.member;
    target = valueOf(field.rule, field.codes, *meaning, parameter, target);
    return true;
}

/// The same for a shared record, which is copied only when the word changes something.
template <class Record>
bool setField(Shared<Record>& record, const Word& word, Number parameter) {
    const Word* meaning = word.in(FieldTable<Record>::table);
    if (!meaning) return false;
    const Field<Record>& field = FieldTable<Record>::fields[meaning->field];
    const Number before = (*record).*field.member;
    const Number after = valueOf(field.rule, field.codes, *meaning, parameter, before);
    if (after != before) record.edit().*field.member = after;
    return true;
}

/// Lays the fields that `upper` sets over those of `lower`.
template <class Record>
void mergeFields(Record& lower, const Record& upper,
                 std::type_identity_t<std::span<const Field<Record>>> fields = FieldTable<Record>::fields) {
    for (const Field<Record>& field : fields)
        if ((upper.*field.member).has_value()) lower.*field.member = upper.*field.member;
}

/// Appends `\word` or `\word12`.
void appendWord(std::string& rtf, std::string_view word);
void appendWord(std::string& rtf, std::string_view word, std::int64_t parameter);

/// Appends the RTF word of one value, or nothing.
void appendField(std::string& rtf, Rule rule, std::string_view word, std::span<const Code> codes, Number value);

/// Appends the RTF words of all fields that are set, in the order of their table.
template <class Record>
void appendWords(std::string& rtf, const Record& record,
                 std::type_identity_t<std::span<const Field<Record>>> fields = FieldTable<Record>::fields) {
    for (const Field<Record>& field : fields)
        appendField(rtf, field.rule, field.word, field.codes, record.*field.member);
}

/// Calls `attribute(element, name, value)` for each plain field that is set: ("w:b", "w:val", "true").
template <class Record, class Attribute>
void forEachAttribute(const Record& record, Attribute&& attribute,
                      std::type_identity_t<std::span<const Field<Record>>> fields = FieldTable<Record>::fields) {
    for (const Field<Record>& field : fields) {
        const Number value = record.*field.member;
        if (field.xml == Xml::None || !value.has_value()) continue;
        if (field.xml == Xml::Number) {
            std::array<char, 12> digits;
            const char* end = std::to_chars(digits.begin(), digits.end(), *value).ptr;
            attribute(field.element, field.attribute, std::string_view(digits.data(), end - digits.data()));
        } else if (field.xml == Xml::Name) {
            if (const std::string_view name = nameOf(field.codes, value); !name.empty())
                attribute(field.element, field.attribute, name);
        } else {
            attribute(field.element, field.attribute,
                      std::string_view(value.isOn() == (field.xml == Xml::OnOff) ? "true" : "false"));
        }
    }
}

/// The field that an attribute of WordprocessingML shows, or null.
template <class Record>
const Field<Record>* findAttribute(std::string_view element, std::string_view attribute = "w:val") {
    static constexpr std::size_t slotCount = 256;
    static constexpr auto slotOf = [](std::string_view elementName, std::string_view attributeName) {
        const WordId id = wordId(elementName) * 31 + wordId(attributeName);
        return (id ^ id >> 16) % slotCount;
    };
    static constexpr std::span<const Field<Record>> fields = FieldTable<Record>::fields;
    static constexpr auto slots = [] {
        std::array<std::uint8_t, slotCount> result{};  // positions from 1 on
        for (std::size_t i = 0; i < fields.size(); ++i) {
            if (fields[i].xml == Xml::None) continue;
            std::size_t slot = slotOf(fields[i].element, fields[i].attribute);
            while (result[slot] != 0) slot = (slot + 1) % slotCount;
            result[slot] = static_cast<std::uint8_t>(i + 1);
        }
        return result;
    }();
    for (std::size_t slot = slotOf(element, attribute); slots[slot] != 0; slot = (slot + 1) % slotCount) {
        const Field<Record>& field = fields[slots[slot] - 1];
        if (field.element == element && field.attribute == attribute) return &field;
    }
    return nullptr;
}

// The words that do more than set a field. Each gives false for a word that isn't its own.

/// Character words, also those of old lists, and the shading of characters. `\plain` is the caller's.
bool ParseCharPropertyWord(Shared<RtfCharProperty>& property, const Word& word, Number parameter);
/// The words that follow the word of a border.
bool ParseBorderWord(RtfBorder& border, const Word& word, Number parameter);
/// The shading words of one owner, or of cells in any of their spellings.
bool ParseShadingWord(RtfShading& shading, const Word& word, Number parameter);

}  // namespace folioport
