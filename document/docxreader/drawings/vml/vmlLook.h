#pragma once

#include <pugixml.hpp>

#include "document/model/drawings/RtfShape.h"

namespace folioport::document {

/// Reads the fill and the line of a shape or of its type; what the element doesn't say stays.
void readVmlLook(pugi::xml_node node, RtfShape& shape);

}  // namespace folioport::document
