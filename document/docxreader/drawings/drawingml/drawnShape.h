#pragma once

#include "document/docxreader/OOXReaderParameter.h"
#include "document/docxreader/drawings/drawingml/values.h"

namespace folioport::document {

/// Reads a shape whose text is DrawingML's own, not Word's: one of SmartArt, or of a drawing that comes from a
/// presentation.
std::unique_ptr<RtfShape> readDrawnShape(const OOXReaderParameter& parameter, pugi::xml_node node, DrawingSize size);

}  // namespace folioport::document
