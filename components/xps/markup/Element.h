#pragma once

#include <string_view>

#include "components/xps/markup/Dictionary.h"
#include "components/xps/markup/Workload.h"

namespace folioport::xps {

/// Where an element stands: in a part, and inside of dictionaries.
struct Scope {
    std::string_view part;
    Workload* load = nullptr;  // counts each use of a resource
    const Dictionary* dictionary = nullptr;
    const Scope* outer = nullptr;
};

struct Property;

/// An element with what its addresses and keys refer to; it doesn't outlive that.
struct Element {
    pugi::xml_node node;
    Scope scope;

    bool is(std::string_view name) const { return node.name() == name; }
    /// The attribute, the resource that it names, or what the child "ELEMENT.NAME" holds.
    Property property(const char* name) const;
};

/// The value of a property: a text, an element, or nothing.
struct Property {
    std::string_view text;
    Element element;

    explicit operator bool() const { return !text.empty() || element.node; }
};

}  // namespace folioport::xps
