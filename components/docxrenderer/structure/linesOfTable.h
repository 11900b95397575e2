#pragma once

#include <span>

#include "components/docxrenderer/tables/Table.h"
#include "components/docxrenderer/text/Line.h"

namespace folioport::docxrenderer {

/// The lines of a column of text that a table stands for, if it holds their whole text and nothing else. None when the
/// column tells that they are no table; `reach` is its own.
std::span<const Line> linesOfTable(const DrawnPage& page, const Table& table, const std::vector<Line>& column,
                                   Extent reach);

}  // namespace folioport::docxrenderer
