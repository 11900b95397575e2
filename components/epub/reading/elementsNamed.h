#pragma once

#include <string_view>
#include <vector>

#include "platform/text/utf8.h"
#include "platform/xml/XmlDocument.h"

namespace folioport::epub {

/// The elements of that name anywhere below `root`, in order. Neither a prefix nor case counts: books have "opf:item",
/// and old ones "dc:Title" in a wrapper of its own.
inline std::vector<pugi::xml_node> elementsNamed(pugi::xml_node root, std::string_view name) {
    std::vector<pugi::xml_node> elements;
    int depth = 0;
    for (pugi::xml_node node = root; node; node = nextNode(node, root, depth)) {
        if (equalIgnoringCase(localName(node.name()), name)) elements.push_back(node);
    }
    return elements;
}

}  // namespace folioport::epub
