#pragma once

#include "components/docxrenderer/tables/findDrawnRows.h"

namespace folioport::docxrenderer {

/// Rows that may be a table.
struct RowGroup {
    std::vector<DrawnRow> rows;
    std::vector<Extent> columns;
};

/// Those that follow each other and leave the same white free. `isTaken` tells of each glyph whether it is in a table.
std::vector<RowGroup> findRowGroups(const DrawnPage& page, const DrawnRows& drawn, const std::vector<bool>& isTaken);

}  // namespace folioport::docxrenderer
