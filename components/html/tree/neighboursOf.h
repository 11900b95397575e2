#pragma once

#include <array>
#include <pugixml.hpp>

namespace folioport::html {

/// What stands before and behind an element, apart from blanks.
std::array<pugi::xml_node, 2> neighboursOf(pugi::xml_node element);

}  // namespace folioport::html
