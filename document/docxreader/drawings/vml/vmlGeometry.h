#pragma once

#include <pugixml.hpp>

#include "document/model/drawings/RtfShape.h"

namespace folioport::document {

/// Works out the path of a shape whose box is read already, or that of its "v:shapetype", which may be empty. A type
/// without formulas is left to the preset of its number, where there is one.
void readVmlGeometry(pugi::xml_node node, pugi::xml_node type, RtfShape& shape);

/// Reads "v:polyline" and "v:curve", whose points give their boxes too.
void readVmlPoints(pugi::xml_node node, RtfShape& shape);

}  // namespace folioport::document
