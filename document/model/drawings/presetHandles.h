#pragma once

#include "document/model/drawings/RtfShape.h"

// DrawingML gives most handles as shares of a shape's shorter side; RTF and VML give them as places in a square that is
// stretched to its box. These turn the one into the other for the common presets. Any unit serves for the size.

namespace folioport::document {

/// From its type and adjust values.
std::map<std::string, double> presetHandlesOf(const RtfShape& shape, double width, double height);

/// From its preset and handles.
void setAdjustValues(RtfShape& shape, double width, double height);

}  // namespace folioport::document
