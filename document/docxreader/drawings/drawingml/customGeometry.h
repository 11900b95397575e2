#pragma once

#include <pugixml.hpp>

#include "document/model/drawings/ShapeGeometry.h"

namespace folioport::document {

/// Works out "a:custGeom" for a shape of this size.
ShapeGeometry readCustomGeometry(pugi::xml_node node, double width, double height);

}  // namespace folioport::document
