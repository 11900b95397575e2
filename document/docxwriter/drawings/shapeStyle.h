#pragma once

#include <string>

#include "document/model/drawings/RtfShape.h"

namespace folioport::document {

/// The style attribute of a shape: where it stands, how large it is and how text flows round it.
std::string shapeStyle(const RtfShape& shape);
/// The same for its "v:textbox".
std::string textBoxStyle(const RtfShape& shape);

}  // namespace folioport::document
