#pragma once

#include <cstddef>
#include <optional>
#include <pugixml.hpp>

#include "components/rtf/model/properties/CellConditionFlags.h"
#include "components/rtf/model/properties/RtfTableProperty.h"

namespace folioport {

// Reads "w:tblLook": which conditional formats of its style a table uses.
struct OOXTableLookReader {
    static void Parse(pugi::xml_node node, RtfTableProperty& property);
};

// Reads "w:cnfStyle": which conditions hold at a place.
struct OOXConditionalFormatReader {
    static CellConditionFlags Parse(pugi::xml_node node);
};

// Where a cell lies in its table.
struct CellPosition {
    std::ptrdiff_t column;
    std::ptrdiff_t row;
    std::ptrdiff_t columnCount;
    std::ptrdiff_t rowCount;
};

// The conditions that a place has by the look of its table, for files that don't say "w:cnfStyle".
CellConditionFlags rowConditions(const RtfTableProperty& table, const CellPosition& position);
CellConditionFlags columnConditions(const RtfTableProperty& table, const CellPosition& position);

// A number that is the same for all places that lie on the same edges of the table and of its bands.
unsigned edgesOf(const RtfTableProperty& table, const CellPosition& position);

}  // namespace folioport
