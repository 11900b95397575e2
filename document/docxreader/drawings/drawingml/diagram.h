#pragma once

#include "document/docxreader/OOXReaderParameter.h"
#include "document/docxreader/drawings/drawingml/values.h"

namespace folioport::document {

/// The shapes that a file stores for SmartArt, from its "dgm:relIds"; null when it stores none.
std::unique_ptr<RtfShapeGroup> readDiagram(const OOXReaderParameter& parameter, pugi::xml_node ids, DrawingSize size);

}  // namespace folioport::document
