#pragma once

#include <optional>
#include <pugixml.hpp>

#include "components/rtf/docxreader/OOXReaderParameter.h"
#include "components/rtf/model/RtfDocument.h"

namespace folioport {

/// Reads "w:tbl". Nothing for a table without cells.
struct OOXTableReader {
    static std::optional<RtfTable> Parse(const OOXReaderParameter& parameter, pugi::xml_node node);
};

}  // namespace folioport
