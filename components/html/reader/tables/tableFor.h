#pragma once

#include <memory>
#include <pugixml.hpp>

#include "components/html/reader/formats/Box.h"
#include "components/html/reader/tables/TableParts.h"

namespace folioport::html {

/// The table that a block in `outer` becomes, as it is one, has items beside each other, or needs a cell of its own;
/// null for any other block. `isInCell` says whether it stands in another table.
std::unique_ptr<TableParts> tableFor(pugi::xml_node block, const ComputedStyle& style, const Box& outer, bool isInCell,
                                     Reading& reading);

}  // namespace folioport::html
