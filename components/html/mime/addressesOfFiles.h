#pragma once

#include <pugixml.hpp>
#include <string>
#include <string_view>
#include <vector>

namespace folioport::html {

/// What a browser may load to show a page, as the page writes it; not where its links lead.
std::vector<std::string> addressesOfFiles(pugi::xml_node root);

/// The same for a style sheet, whatever its media.
std::vector<std::string> addressesOfFiles(std::string_view css);

}  // namespace folioport::html
