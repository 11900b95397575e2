#pragma once

#include <functional>
#include <span>

#include "components/html/reader/Reading.h"
#include "components/html/reader/tables/TableParts.h"

namespace folioport::html {

/// Makes the story of a cell in `area` from the page's cells that stand there: mostly one, but also none or many.
using CellReader = std::function<document::TextItemContainer(std::span<const TableParts::Cell> cells, const Box& area)>;

/// Thrown when the words of a table fit only on paper that lies on its side.
struct PaperTooNarrow {
    bool isForWholePage;  // such tables are most of it
};

using TableReceiver = std::function<void(document::RtfTable)>;

/// Gives the table as it stands in the block `outer`; a long one may come in parts.
void makeTable(const TableParts& parts, const Box& outer, Reading& reading, const CellReader& readCell,
               const TableReceiver& receive, bool mayBeInParts);

}  // namespace folioport::html
