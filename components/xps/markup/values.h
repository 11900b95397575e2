#pragma once

#include <pugixml.hpp>
#include <string_view>
#include <vector>

#include "components/xps/markup/Element.h"
#include "components/xps/markup/units.h"

namespace folioport::xps {

// The values of attributes. One that is missing or can't be read is `otherwise`, or zero.

inline std::string_view valueOf(pugi::xml_node node, const char* name) { return node.attribute(name).value(); }
double numberOf(pugi::xml_node node, const char* name, double otherwise = 0);
bool flagOf(pugi::xml_node node, const char* name, bool otherwise = false);
Point pointOf(pugi::xml_node node, const char* name);
Box boxOf(pugi::xml_node node, const char* name);
/// From 0 to 1.
double opacityOf(pugi::xml_node node);

/// As far as the text holds numbers.
std::vector<double> numbersIn(std::string_view text);

/// Without a sound matrix, one that changes nothing.
Matrix readTransform(const Property& transform);

}  // namespace folioport::xps
