#pragma once

#include <pugixml.hpp>
#include <string_view>

namespace folioport {

/// Whether the markup keeps to the usual prefixes, so that nothing needs a new name.
bool hasUsualPrefixes(std::string_view xml);

void giveUsualPrefixes(pugi::xml_node root);

}  // namespace folioport
