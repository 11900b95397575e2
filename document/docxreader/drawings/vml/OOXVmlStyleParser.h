#pragma once

#include <string_view>

#include "document/model/drawings/RtfShape.h"

namespace folioport::document {

/// Reads the texts inside VML attributes.
struct OOXVmlStyleParser {
    /// "width:72pt;height:36pt"
    static void ParseStyle(RtfShape& shape, std::string_view style);
    static void parseTextBoxStyle(RtfShape& shape, std::string_view style, std::string_view shapeId);
    static void parseArtTextStyle(RtfShape& shape, std::string_view style);
    static void ParseDeclaration(RtfShape& shape, std::string_view key, std::string_view value);
    /// "72pt" in twips; a number without unit as it is.
    static std::int64_t ParseLength(std::string_view text);
    /// "16384f", in 1/65536, or "25%".
    static double ParseFraction(std::string_view text);
    /// "#ff0000", "#f00", "red", "red [3204]"; unset for a name that isn't known.
    static Number parseColor(std::string_view text);
};

}  // namespace folioport::document
