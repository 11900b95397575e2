#pragma once

#include <optional>
#include <pugixml.hpp>
#include <string>

namespace folioport::html {

/// What stands in an `input` or `select`: its value or the chosen option, or the sign of a check box. Empty for one
/// that shows no text or hides it; nothing for any other element.
std::optional<std::string> fieldText(pugi::xml_node element);

}  // namespace folioport::html
