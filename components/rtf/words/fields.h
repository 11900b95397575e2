#pragma once

#include <span>
#include <string>
#include <string_view>
#include <type_traits>

#include "components/rtf/modelNames.h"
#include "components/rtf/words/Word.h"
#include "document/model/Shared.h"
#include "document/model/tables/styleFields.h"

// What the reader and the writer of RTF do with the tables of fields.

namespace folioport::rtf {

/// The name under which words know the table of a record.
template <class Record>
inline constexpr std::nullptr_t tableOf{};
template <>
inline constexpr Table tableOf<RtfCharProperty> = Table::Character;
template <>
inline constexpr Table tableOf<RtfParagraphProperty> = Table::Paragraph;
template <>
inline constexpr Table tableOf<RtfFrame> = Table::Frame;
template <>
inline constexpr Table tableOf<RtfTab> = Table::Tab;
template <>
inline constexpr Table tableOf<RtfPositionTab> = Table::PositionTab;
template <>
inline constexpr Table tableOf<RtfRowProperty> = Table::Row;
template <>
inline constexpr Table tableOf<RtfCellProperty> = Table::Cell;
template <>
inline constexpr Table tableOf<RtfBorder> = Table::Border;
template <>
inline constexpr Table tableOf<RtfSectionProperty> = Table::Section;
template <>
inline constexpr Table tableOf<RtfDocumentProperty> = Table::Document;
template <>
inline constexpr Table tableOf<RtfInformation> = Table::Information;
template <>
inline constexpr Table tableOf<RtfTime> = Table::Time;
template <>
inline constexpr Table tableOf<RtfFont> = Table::Font;
template <>
inline constexpr Table tableOf<RtfListLevelProperty> = Table::ListLevel;
template <>
inline constexpr Table tableOf<RtfListProperty> = Table::List;
template <>
inline constexpr Table tableOf<RtfListOverrideProperty> = Table::ListOverride;
template <>
inline constexpr Table tableOf<RtfOldList> = Table::OldList;
template <>
inline constexpr Table tableOf<RtfPicture> = Table::Picture;
template <>
inline constexpr Table tableOf<RtfOle> = Table::Object;
template <>
inline constexpr Table tableOf<RtfShape> = Table::Shape;
template <>
inline constexpr Table tableOf<RtfMathSpecProp> = Table::MathSpecial;
template <>
inline constexpr Table tableOf<RtfMathProperty> = Table::MathProperty;

/// The value that a word gives a field which has the value `before`. `parameter` is unset when the word has no number.
Number valueOf(Rule rule, std::span<const Code> codes, const Word& meaning, Number parameter, Number before);

/// Sets the field that an RTF word stands for. False when the word has no meaning for the record.
template <class Record>
bool setField(Record& record, const Word& word, Number parameter) {
    const Word* meaning = word.in(tableOf<Record>);
    if (!meaning) return false;
    const Field<Record>& field = FieldTable<Record>::fields[meaning->field];
    Number& target = record.*field.member;
    target = valueOf(field.rule, field.codes, *meaning, parameter, target);
    return true;
}

/// The same for a shared record, which is copied only when the word changes something.
template <class Record>
bool setField(Shared<Record>& record, const Word& word, Number parameter) {
    const Word* meaning = word.in(tableOf<Record>);
    if (!meaning) return false;
    const Field<Record>& field = FieldTable<Record>::fields[meaning->field];
    const Number before = (*record).*field.member;
    const Number after = valueOf(field.rule, field.codes, *meaning, parameter, before);
    if (after != before) record.edit().*field.member = after;
    return true;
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

// The words that do more than set a field. Each gives false for a word that isn't its own.

/// Character words, also those of old lists, and the shading of characters. `\plain` is the caller's.
bool ParseCharPropertyWord(Shared<RtfCharProperty>& property, const Word& word, Number parameter);
/// The words that follow the word of a border.
bool ParseBorderWord(RtfBorder& border, const Word& word, Number parameter);
/// The shading words of one owner, or of cells in any of their spellings.
bool parseShadingWord(RtfShading& shading, const Word& word, Number parameter);

}  // namespace folioport::rtf
