#pragma once

#include <optional>
#include <pugixml.hpp>

#include "document/docxreader/OOXReaderParameter.h"
#include "document/model/RtfDocument.h"

namespace folioport::document {

/// Reads "w:tbl". Nothing for a table without cells.
struct OOXTableReader {
    static std::optional<RtfTable> Parse(const OOXReaderParameter& parameter, pugi::xml_node node);
};

}  // namespace folioport::document
