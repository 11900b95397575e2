#pragma once

#include <cstdint>
#include <iterator>
#include <pugixml.hpp>
#include <string>
#include <string_view>

#include "document/docxreader/ReadingOptions.h"
#include "document/model/FieldTable.h"
#include "document/model/Number.h"
#include "platform/text/textHash.h"

namespace folioport::document {

/// The name of an element as a number, for `switch`: `case "w:p"_xml:`.
using XmlName = TextHash;

constexpr XmlName xmlName(const char* name) {
    XmlName id = emptyTextHash;
    for (; *name; ++name) id = addToHash(id, *name);
    return id;
}
inline XmlName xmlName(pugi::xml_node node) { return xmlName(node.name()); }

consteval XmlName operator""_xml(const char* name, std::size_t) { return xmlName(name); }

/// An attribute's value; empty when it is missing.
inline std::string_view valueOf(pugi::xml_node node, const char* attribute = "w:val") {
    return node.attribute(attribute).value();
}

/// "false", "0" and "off" are off; anything else is on, also no value.
constexpr bool isOn(std::string_view value) { return value != "false" && value != "0" && value != "off"; }
inline bool isOn(pugi::xml_node node) { return isOn(valueOf(node)); }

/// Whether an attribute is there and on.
inline bool hasFlag(pugi::xml_node node, const char* attribute) {
    const std::string_view value = valueOf(node, attribute);
    return !value.empty() && isOn(value);
}

inline constexpr int twipsPerPoint = 20;

/// The whole number that a value begins with: 0 when it begins with none, unset for no value. A length with a unit
/// ("12pt", "2.5cm") is converted; `perPoint` says how many of the attribute's own units make a point.
Number measure(std::string_view value, int perPoint = twipsPerPoint);

/// What an element that stands round others means for them.
enum class Wrapper {
    none,          // it is content itself
    open,          // what it has is content
    control,       // the same for its "w:sdtContent"
    alternatives,  // for one of its branches
    deleted        // nothing of it is content
};
constexpr Wrapper wrapperOf(XmlName name) {
    switch (name) {
        case "w:customXml"_xml:
        case "w:smartTag"_xml:
        case "w:ins"_xml:
        case "w:moveTo"_xml:
        case "w:dir"_xml:
        case "w:bdo"_xml: return Wrapper::open;
        case "w:sdt"_xml: return Wrapper::control;
        case "mc:AlternateContent"_xml: return Wrapper::alternatives;
        case ""_xml:  // white space
        case "w:del"_xml:
        case "w:moveFrom"_xml: return Wrapper::deleted;
        default: return Wrapper::none;
    }
}

/// The content of an element in its order, as one list: controls, custom markup, insertions, embedded directions and
/// the usable branch of alternative content are open, deletions are left out.
class Content {
public:
    /// Of alternative content: the fallback, or before it a choice that needs the shapes of DrawingML, always or where
    /// only that has text.
    enum class Branch { fallback, drawingMl, withText };

    class Iterator {
    public:
        using value_type = pugi::xml_node;
        using difference_type = std::ptrdiff_t;

        Iterator() = default;
        Iterator(pugi::xml_node parent, Branch branch);

        pugi::xml_node operator*() const { return node_; }
        Iterator& operator++();
        void operator++(int) { ++*this; }
        bool operator==(std::default_sentinel_t) const { return !node_; }

    private:
        void pass();
        void settle();

        pugi::xml_node node_;
        Branch branch_ = Branch::fallback;
        int depth_ = 0;  // open elements round the node
    };

    Content(pugi::xml_node parent, Branch branch) : parent_(parent), branch_(branch) {}
    Iterator begin() const { return Iterator(parent_, branch_); }
    std::default_sentinel_t end() const { return {}; }

private:
    pugi::xml_node parent_;
    Branch branch_;
};
inline Content contentOf(pugi::xml_node node, const ReadingOptions& options = {}) {
    using enum Content::Branch;
    return Content(node, options.prefersDrawingMl ? drawingMl : options.prefersText ? withText : fallback);
}

/// Appends what tells the element's content from that of others: a key to find things made from it. False for content
/// that is too long to be worth it.
bool appendContent(std::string& key, pugi::xml_node node);

/// Sets the plain field of a record that an attribute shows. False when there is none.
template <class Record>
bool setAttribute(Record& record, std::string_view element, std::string_view attribute, std::string_view value,
                  int perPoint = twipsPerPoint) {
    const Field<Record>* field = findAttribute<Record>(element, attribute);
    if (!field) return false;
    switch (field->xml) {
        case Xml::OnOff: record.*field->member = isOn(value); break;
        case Xml::OffOn: record.*field->member = !isOn(value); break;
        case Xml::Number:
            if (const Number number = measure(value, perPoint); number.has_value()) record.*field->member = number;
            break;
        case Xml::Name:
            if (const Number code = codeOf(field->codes, value); code.has_value()) record.*field->member = code;
            break;
        case Xml::None: break;
    }
    return true;
}

/// Sets all plain fields that the attributes of an element show. An element without w:val is on. `outer` is the name of
/// the enclosing element where the record has the fields as "w:footnotePr/w:pos".
template <class Record>
void setAttributes(Record& record, pugi::xml_node node, int perPoint = twipsPerPoint, std::string_view outer = {}) {
    std::string nested;
    std::string_view name = node.name();
    if (!outer.empty()) name = nested.append(outer).append("/").append(name);
    bool hasValue = false;
    for (const pugi::xml_attribute attribute : node.attributes()) {
        hasValue |= std::string_view(attribute.name()) == "w:val";
        setAttribute(record, name, attribute.name(), attribute.value(), perPoint);
    }
    if (!hasValue) setAttribute(record, name, "w:val", {}, perPoint);
}

/// Sets the field that "w:jc" or its like shows. Newer files write "start" and "end" for left and right.
template <class Record>
void setAlignment(Record& record, pugi::xml_node node) {
    std::string_view side = valueOf(node);
    if (side == "start") side = "left";
    if (side == "end") side = "right";
    setAttribute(record, node.name(), "w:val", side);
}

}  // namespace folioport::document
