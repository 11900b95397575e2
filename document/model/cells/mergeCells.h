#pragma once

#include <vector>

#include "document/model/RtfDocument.h"

namespace folioport::document {

/// A cell with all that are merged into it.
struct MergedCell {
    const RtfTableCell* first;
    const RtfCellProperty *rightmost, *lowest;  // they give the lines on those sides
    std::int64_t column, columnSpan, rowSpan = 1;
    bool beginsRow, endsRow;
};
using MergedRow = std::vector<MergedCell>;

/// Each row with the cells that begin in it.
std::vector<MergedRow> mergeCells(const RtfTable& table);

}  // namespace folioport::document
