#pragma once

#include <cstdint>
#include <variant>
#include <vector>

#include "document/model/cells/RtfTableProperty.h"
#include "document/model/text/RtfParagraph.h"
#include "document/model/text/TextItemContainer.h"

namespace folioport::document {

struct RtfTableCell {
    TextItemContainer Items;
    Shared<RtfCellProperty> Property;
};

struct RtfTableRow {
    std::vector<RtfTableCell> Cells;
    Shared<RtfRowProperty> Property;
};

struct RtfTable {
    std::vector<RtfTableRow> Rows;
    Shared<RtfTableProperty> Property;
    std::vector<std::int32_t> Grid;  // widths of the columns, in twips

    /// A long table of the body comes in parts, items that follow each other. Each has rows, and the property and the
    /// grid of the whole; no merged cell reaches from one into the next.
    std::int64_t RowsBefore = 0;  // in the parts before this one
    bool GoesOn = false;          // in the next item
    bool isWhole() const { return RowsBefore == 0 && !GoesOn; }

    /// Makes the grid from the right edges of the cells, and gives the cells their widths and spans. Edges that are
    /// missing or don't rise are mended; `textWidth` is the width of a row without any.
    void CalculateGrid(std::int64_t textWidth);
};

/// An item of a story.
struct TextItem : std::variant<RtfParagraph, RtfTable> {
    using variant::variant;
};

}  // namespace folioport::document
