#pragma once

#include <pugixml.hpp>
#include <string>

namespace folioport::html {

/// The declarations that an element's `align`, `bgcolor`, `width` and their kin stand for; mostly none.
std::string oldAttributesAsCss(pugi::xml_node element);

}  // namespace folioport::html
