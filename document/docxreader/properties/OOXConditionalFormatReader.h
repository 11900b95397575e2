#pragma once

#include <pugixml.hpp>

#include "document/model/cells/CellConditionFlags.h"
#include "document/model/cells/RtfTableProperty.h"

namespace folioport::document {

/// Reads "w:tblLook": which conditional formats of its style a table uses.
struct OOXTableLookReader {
    static void Parse(pugi::xml_node node, RtfTableProperty& property);
};

/// Reads "w:cnfStyle": which conditions hold at a place.
struct OOXConditionalFormatReader {
    static CellConditionFlags Parse(pugi::xml_node node);
};

}  // namespace folioport::document
