#pragma once

#include <functional>
#include <optional>

#include "document/docxreader/OOXReaderParameter.h"
#include "document/model/RtfDocument.h"

namespace folioport::document {

class Blocks;
struct TableSize;

/// Reads "w:tbl", which the blocks have reached.
struct OOXTableReader {
    using AddPart = std::function<void(RtfTable part)>;

    /// Nothing for a table without cells. `size` is known of tables in the body: of a long one the last part is
    /// returned, and `addPart` gets those before.
    static std::optional<RtfTable> Parse(const OOXReaderParameter& parameter, const Blocks& blocks,
                                         const TableSize* size, const AddPart& addPart);
};

}  // namespace folioport::document
