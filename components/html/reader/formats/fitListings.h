#pragma once

#include <pugixml.hpp>

namespace folioport::html {

struct Reading;

/// Makes the text of all listings on a page so much smaller that no line wraps, other than those that are far too long.
void fitListings(pugi::xml_node root, Reading& reading);

}  // namespace folioport::html
