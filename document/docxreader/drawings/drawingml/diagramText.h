#pragma once

#include <pugixml.hpp>

#include "document/model/RtfDocument.h"

namespace folioport::document {

struct DocxReading;

/// The paragraphs of a "txBody", which are DrawingML's own; none when it has no text. `color` is a shape's, and holds
/// where a run has none.
TextItemContainer readDiagramText(DocxReading& reading, pugi::xml_node body, Number color);

}  // namespace folioport::document
