#pragma once

#include <pugixml.hpp>
#include <string_view>
#include <unordered_map>
#include <unordered_set>

#include "components/layout/tree/Document.h"

namespace folioport::layout {

/// Where links and page references lead.
class Links {
public:
    /// Looks through the whole text, since a reference may stand before or behind its place.
    Links(Document& document, pugi::xml_node root);

    /// The target of an element with a destination; null for an address whose scheme isn't harmless.
    const std::string* targetOf(pugi::xml_node link);

    bool hasAnchor(std::string_view id) const { return anchors_.contains(id); }
    /// Whether something refers to this id, and the element is the first that has it.
    bool isWantedAnchor(pugi::xml_node node, std::string_view id) const;

private:
    std::deque<std::string>& targets_;
    std::unordered_map<std::string_view, pugi::xml_node> anchors_;
    std::unordered_set<std::string_view> references_;
};

}  // namespace folioport::layout
