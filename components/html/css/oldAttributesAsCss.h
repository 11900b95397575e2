#pragma once

#include <pugixml.hpp>
#include <string>

namespace folioport::html {

/// The declarations that an element's `align`, `bgcolor`, `width` and their kin stand for; mostly none.
std::string oldAttributesAsCss(pugi::xml_node element);

/// What the `link` of the body gives every link; the usual blue may be unreadable on its background.
std::string linkColorAsCss(pugi::xml_node body);

}  // namespace folioport::html
