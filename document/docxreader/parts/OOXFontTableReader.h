#pragma once

#include <optional>
#include <pugixml.hpp>

#include "document/docxreader/OOXReaderParameter.h"
#include "document/model/tables/RtfFontTable.h"

namespace folioport::document {

/// Reads "w:fonts".
struct OOXFontTableReader {
    static void Parse(const OOXReaderParameter& parameter, pugi::xml_node root);
};

/// Reads one "w:font"; nothing for a font without a name.
struct OOXFontReader {
    static std::optional<RtfFont> Parse(pugi::xml_node node);
};

}  // namespace folioport::document
