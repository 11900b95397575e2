#include "components/rtf/words/fields.h"

#include <array>
#include <charconv>

namespace folioport::rtf {
namespace {

// The number at the end of a word such as "qk10", or unset.
Number numberIn(std::string_view word) {
    const std::size_t end = word.find_last_not_of("0123456789") + 1;
    int number = 0;
    if (std::from_chars(word.data() + end, word.data() + word.size(), number).ec != std::errc()) return {};
    return number;
}

bool isOneWord(std::string_view code, std::string_view name) {
    return code.starts_with(name) && code.find_first_not_of("0123456789", name.size()) == std::string_view::npos;
}

std::span<const Field<RtfShading>> shadingFieldsOf(Table table) {
    switch (table) {
        case Table::ParagraphShading: return paragraphShadingFields;
        case Table::CharacterShading: return characterShadingFields;
        case Table::RowShading: return rowShadingFields;
        case Table::CellShading: return cellShadingFields;
        case Table::RawCellShading: return rawCellShadingFields;
        case Table::StyleShading: return styleShadingFields;
        default: return {};
    }
}

void setNumber(Shared<RtfCharProperty>& property, Number RtfCharProperty::*member, Number value) {
    if ((*property).*member != value) property.edit().*member = value;
}

bool isOfComplexScript(const RtfCharProperty& text) { return text.RightToLeft.isOn() || text.ComplexScript.isOn(); }

}  // namespace

Number valueOf(Rule rule, std::span<const Code> codes, const Word& meaning, Number parameter, Number before) {
    switch (rule) {
        case Rule::None: return before;
        case Rule::Flag:
        case Rule::Toggle:
        case Rule::NumberedToggle:
        case Rule::ReadFlag: return parameter != 0;
        case Rule::Value:
        case Rule::ReadValue: return parameter.has_value() ? parameter : before;
        case Rule::Unit: return parameter >= 0 && parameter <= 3 ? parameter : before;
        case Rule::ToggleChoice: return parameter == 0 ? Number() : codes[meaning.code].value;
        case Rule::Switch: return parameter == 0 ? 1 - codes[meaning.code].value : codes[meaning.code].value;
        case Rule::Choice:
            if (!numberIn(codes[meaning.code].word).has_value()) return codes[meaning.code].value;
            for (const Code& code : codes)
                if (isOneWord(code.word, meaning.name) && numberIn(code.word) == parameter.value_or(0))
                    return code.value;
            return before;
    }
    return before;
}

void appendWord(std::string& rtf, std::string_view word) {
    rtf += '\\';
    rtf += word;
}

void appendWord(std::string& rtf, std::string_view word, std::int64_t parameter) {
    appendWord(rtf, word);
    std::array<char, 20> digits;
    rtf.append(digits.data(), std::to_chars(digits.begin(), digits.end(), parameter).ptr);
}

void appendField(std::string& rtf, Rule rule, std::string_view word, std::span<const Code> codes, Number value) {
    if (!value.has_value()) return;
    switch (rule) {
        case Rule::None:
        case Rule::ReadValue:
        case Rule::ReadFlag: return;
        case Rule::Flag:
            if (value != 0) appendWord(rtf, word);
            return;
        case Rule::Toggle:
            if (value != 0) {
                appendWord(rtf, word);
            } else {
                appendWord(rtf, word, 0);
            }
            return;
        case Rule::NumberedToggle:
        case Rule::Value:
        case Rule::Unit: appendWord(rtf, word, *value); return;
        case Rule::Choice:
        case Rule::ToggleChoice:
        case Rule::Switch:
            for (const Code& code : codes) {
                if (value != code.value || code.word.empty()) continue;
                appendWord(rtf, code.word);
                return;
            }
    }
}

bool ParseCharPropertyWord(Shared<RtfCharProperty>& property, const Word& word, Number parameter) {
    switch (word.id) {
        case "expnd"_word:  // in quarter points
            if (parameter.has_value()) setNumber(property, &RtfCharProperty::CharSpacing, *parameter * 5);
            return true;
        case "nosectexpand"_word: setNumber(property, &RtfCharProperty::CharSpacing, {}); return true;
        case "nosupersub"_word:
            setNumber(property, &RtfCharProperty::Subscript, {});
            setNumber(property, &RtfCharProperty::Superscript, {});
            return true;
        case "ulnone"_word:
        case "pnulnone"_word: setNumber(property, &RtfCharProperty::UnderlineKind, {}); return true;
        // These describe text of the direction and script that were named last; the text itself has the others.
        case "afs"_word:
        case "ab"_word:
        case "ai"_word:
            if (!property->RightToLeft.isOn() || property->ComplexScript == 0) return true;
            break;
        // And these describe the text itself, whatever was said before of such in its script.
        case "fs"_word:
            if (isOfComplexScript(*property)) setNumber(property, &RtfCharProperty::ComplexFontSize, {});
            break;
        case "b"_word:
            if (isOfComplexScript(*property)) setNumber(property, &RtfCharProperty::ComplexBold, {});
            break;
        case "i"_word:
            if (isOfComplexScript(*property)) setNumber(property, &RtfCharProperty::ComplexItalic, {});
            break;
        // Each of these takes back its opposite.
        case "sub"_word:
            if (parameter != 0) setNumber(property, &RtfCharProperty::Superscript, {});
            break;
        case "super"_word:
            if (parameter != 0) setNumber(property, &RtfCharProperty::Subscript, {});
            break;
        case "up"_word: setNumber(property, &RtfCharProperty::Down, {}); break;
        case "dn"_word: setNumber(property, &RtfCharProperty::Up, {}); break;
        default: break;
    }
    if (setField(property, word, parameter)) return true;
    return word.in(Table::CharacterShading) && parseShadingWord(property.edit().Shading, word, parameter);
}

bool ParseBorderWord(RtfBorder& border, const Word& word, Number parameter) {
    if (!setField(border, word, parameter)) return false;
    if (border.isSet() && !border.Kind.has_value()) border.Kind = RtfBorder::Single;
    return true;
}

bool parseShadingWord(RtfShading& shading, const Word& word, Number parameter) {
    const std::span<const Field<RtfShading>> fields = shadingFieldsOf(word.table);
    if (fields.empty()) return false;
    const Field<RtfShading>& field = fields[word.field];
    Number& target = shading.*field.member;
    target = valueOf(field.rule, field.codes, word, parameter, target);
    return true;
}

}  // namespace folioport::rtf
