#pragma once

#include "document/docxreader/OOXReaderParameter.h"
#include "document/docxreader/drawings/drawingml/values.h"

namespace folioport::document {

/// Reads fill, line and the colour of text from a shape's "spPr", and from its "style" where that says nothing.
void readShapeLook(const OOXReaderParameter& parameter, pugi::xml_node properties, pugi::xml_node style,
                   DrawingSize size, RtfShape& shape);

/// Gives the shape the picture of a "blipFill". False when it is missing, linked or damaged.
bool readBlipFill(const OOXReaderParameter& parameter, pugi::xml_node fill, DrawingSize size, RtfShape& shape);

}  // namespace folioport::document
