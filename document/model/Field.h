#pragma once

#include <cstdint>
#include <span>
#include <string_view>

#include "document/model/properties/RtfBorder.h"

namespace folioport::document {

/// How an RTF word stands for a field. N is the number behind the word.
enum class Rule : std::uint8_t {
    None,            // no word
    Flag,            // on; N 0 reads as off, off isn't written
    Toggle,          // on; off is the word and 0
    NumberedToggle,  // the same, always with its N
    Value,           // N; without N it says nothing
    ReadValue,       // the same, never written
    ReadFlag,        // a flag that is never written
    Unit,            // N from 0 to 3
    Choice,          // each code of the field has a word of its own
    ToggleChoice,    // the same; N 0 takes the choice back
    Switch,          // words for on and off; N 0 means the opposite
};

/// How a WordprocessingML attribute shows a field.
enum class Xml : std::uint8_t { None, OnOff, OffOn, Number, Name };  // OffOn: the element says the opposite

/// One value of a field: its RTF word (with its N where it needs one) and its name in WordprocessingML. Either may be
/// empty.
struct Code {
    std::int32_t value;
    std::string_view word;
    std::string_view name;
};

/// One field of a record, with everything that readers, writers and merges need to know about it. A field without
/// element is no plain one: the code that writes its element says how.
template <class Record>
struct Field {
    Number Record::*member;
    Rule rule = Rule::None;
    std::string_view word{};
    std::span<const Code> codes{};
    Xml xml = Xml::None;
    std::string_view element{};  // "w:footnotePr/w:pos" lies inside another
    std::string_view attribute{};

    constexpr Field as(Xml form, std::string_view elementName, std::string_view attributeName) const {
        Field field = *this;
        field.xml = form;
        field.element = elementName;
        field.attribute = attributeName;
        return field;
    }
    constexpr Field onOff(std::string_view name, std::string_view at = "w:val") const {
        return as(Xml::OnOff, name, at);
    }
    constexpr Field offOn(std::string_view name, std::string_view at = "w:val") const {
        return as(Xml::OffOn, name, at);
    }
    constexpr Field number(std::string_view name, std::string_view at = "w:val") const {
        return as(Xml::Number, name, at);
    }
    constexpr Field name(std::string_view name, std::string_view at = "w:val") const { return as(Xml::Name, name, at); }
};

template <class Record>
constexpr Field<Record> field(Number Record::*member, Rule rule = Rule::None, std::string_view word = {},
                              std::span<const Code> codes = {}) {
    return {member, rule, word, codes};
}
template <class Record>
constexpr Field<Record> flag(Number Record::*member, std::string_view word) {
    return {member, Rule::Flag, word};
}
template <class Record>
constexpr Field<Record> toggle(Number Record::*member, std::string_view word) {
    return {member, Rule::Toggle, word};
}
template <class Record>
constexpr Field<Record> value(Number Record::*member, std::string_view word, std::span<const Code> codes = {}) {
    return {member, Rule::Value, word, codes};
}
template <class Record>
constexpr Field<Record> choice(Number Record::*member, std::span<const Code> codes) {
    return {member, Rule::Choice, {}, codes};
}

/// One border of a record: the word that the border's own words follow, and its element.
template <class Record>
struct BorderField {
    RtfBorder Record::*member;
    std::string_view word;
    std::string_view element;
};

}  // namespace folioport::document
