#pragma once

#include "document/docxreader/drawings/vml/VmlFormulas.h"
#include "document/model/drawings/ShapeGeometry.h"

namespace folioport::document {

/// The figures of a path such as "m,l21600,@1xe", in its own coordinates.
std::vector<ShapeFigure> readVmlPath(std::string_view text, const VmlFormulas& formulas);

}  // namespace folioport::document
