#pragma once

#include <functional>
#include <optional>
#include <pugixml.hpp>

#include "document/docxreader/OOXReaderParameter.h"
#include "document/model/RtfDocument.h"

namespace folioport::document {

class Blocks;
struct TableOutline;

/// Reads "w:tbl". Nothing for a table without cells.
struct OOXTableReader {
    static std::optional<RtfTable> Parse(const OOXReaderParameter& parameter, pugi::xml_node node);

    /// Returns the last part, or the whole table where it can't be divided; `addPart` gets the parts before.
    using AddPart = std::function<void(RtfTable part)>;
    static std::optional<RtfTable> ParseLong(const OOXReaderParameter& parameter, Blocks content,
                                             const TableOutline& outline, const AddPart& addPart);
};

}  // namespace folioport::document
