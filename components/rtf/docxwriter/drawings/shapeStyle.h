#pragma once

#include <string>

#include "components/rtf/model/text/RtfShape.h"

namespace folioport {

/// The style attribute of a shape: where it stands, how large it is and how text flows round it.
std::string shapeStyle(const RtfShape& shape);

}  // namespace folioport
