#pragma once

#include "document/docxreader/drawings/drawingml/values.h"

namespace folioport::document {

/// Reads "a:xfrm": the place in the group, rotation and flips.
void readShapeTransform(pugi::xml_node transform, RtfShape& shape);

/// Reads the preset with its handles, or the custom geometry, from a shape's "spPr".
void readShapeForm(pugi::xml_node properties, DrawingSize size, RtfShape& shape);

/// Reads "bodyPr": how the text lies in the shape, whose transform is read already.
void readTextBodyProperties(pugi::xml_node body, RtfShape& shape);

}  // namespace folioport::document
