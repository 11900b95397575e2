#pragma once

#include <pugixml.hpp>
#include <string_view>

#include "platform/text/utf8.h"
#include "platform/xml/XmlDocument.h"

namespace folioport::fb2 {

/// The attribute of that name, whatever its prefix.
inline pugi::xml_attribute GetAttributeByLocalName(pugi::xml_node node, std::string_view name) {
    for (const pugi::xml_attribute attribute : node.attributes()) {
        if (localName(attribute.name()) == name) return attribute;
    }
    return {};
}

/// What links call the element; empty when it has no id.
inline std::string_view idOf(pugi::xml_node node) { return trim(GetAttributeByLocalName(node, "id").value()); }

inline bool isText(pugi::xml_node node) { return node.type() == pugi::node_pcdata || node.type() == pugi::node_cdata; }

/// False for comments, processing instructions and the white space between elements.
inline bool isContent(pugi::xml_node node) {
    return node.type() == pugi::node_element || (isText(node) && !trim(node.value()).empty());
}

}  // namespace folioport::fb2
