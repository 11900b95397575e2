#pragma once

#include <array>
#include <charconv>
#include <span>
#include <string_view>
#include <type_traits>

#include "document/model/Field.h"
#include "platform/text/textHash.h"

// What merges, and the reader and the writer of WordprocessingML, do with the tables of fields.

namespace folioport::document {

/// The `fields` of a record. The header that has the record's table names it here, with TableOf.
template <class Record>
struct FieldTable;

template <const auto& table>
struct TableOf {
    static constexpr std::span<std::remove_reference_t<decltype(table[0])>> fields = table;
};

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

/// Lays the fields that `upper` sets over those of `lower`.
template <class Record>
void mergeFields(Record& lower, const Record& upper,
                 std::type_identity_t<std::span<const Field<Record>>> fields = FieldTable<Record>::fields) {
    for (const Field<Record>& field : fields)
        if ((upper.*field.member).has_value()) lower.*field.member = upper.*field.member;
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
        const TextHash id = textHash(elementName) * 31 + textHash(attributeName);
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

}  // namespace folioport::document
