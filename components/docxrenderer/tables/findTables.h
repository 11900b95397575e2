#pragma once

#include "components/docxrenderer/tables/Table.h"

namespace folioport::docxrenderer {

struct FoundTables {
    std::vector<Table> tables;  // the outermost ones, from the top
    GlyphNumbers otherGlyphs;
};

/// Makes tables of the grids that hold text, and of text that stands in rows with few lines or none. They take the
/// marks of their borders and shading.
FoundTables findTables(DrawnPage& page);

}  // namespace folioport::docxrenderer
