#pragma once

#include <algorithm>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "document/model/FieldTable.h"

namespace folioport::document {

/// Collects the children of an element in any order and writes them in the sequence that the schema prescribes.
///
/// The sequence names each child once. "w:pBdr/w:top" lies inside a wrapper, which is written round those of its
/// children that are there; "w:footnotePr/" is a place for finished elements inside one.
class Children {
public:
    using Sequence = std::span<const std::string_view>;

    explicit Children(Sequence sequence) : sequence_(sequence), children_(sequence.size()) {}

    /// Sets an attribute. One that is set already stays: more particular values come first. A number that would make
    /// consumers refuse the file is left out.
    void set(std::string_view child, std::string_view attribute, std::string_view value);
    void set(std::string_view child, std::string_view attribute, std::int64_t value);
    void set(std::string_view child, std::string_view value) { set(child, "w:val", value); }
    void set(std::string_view child, std::int64_t value) { set(child, "w:val", value); }
    /// Sets what the plain fields of a record show.
    template <class Record>
    void setFields(const Record& record,
                   std::type_identity_t<std::span<const Field<Record>>> fields = FieldTable<Record>::fields) {
        forEachAttribute(
            record,
            [this](std::string_view child, std::string_view attribute, std::string_view value) {
                set(child, attribute, value);
            },
            fields);
    }
    /// Adds markup inside a child.
    void add(std::string_view child, std::string_view markup) { find(child).content += markup; }

    /// Sets an attribute that `style`, which has the same sequence, has too: it would be inherited otherwise.
    void overrule(const Children& style, std::string_view child, std::string_view attribute, std::string_view value);
    /// Takes away the children that `style` has just so.
    void removeInherited(const Children& style);

    bool isSet(std::string_view child) { return find(child).isSet(); }
    std::string text() const;

    /// Whether a sequence has a place for each plain field of a record.
    static consteval bool covers(Sequence sequence, const auto& fields) {
        return std::ranges::all_of(fields, [&](const auto& field) {
            return field.xml == Xml::None || std::ranges::find(sequence, field.element) != sequence.end();
        });
    }

private:
    struct Child {
        std::string attributes;
        std::string content;

        bool isSet() const { return !attributes.empty() || !content.empty(); }
        bool operator==(const Child&) const = default;
    };

    std::size_t placeOf(std::string_view name) const;
    Child& find(std::string_view name) { return children_[placeOf(name)]; }

    Sequence sequence_;
    std::vector<Child> children_;
};

}  // namespace folioport::document
