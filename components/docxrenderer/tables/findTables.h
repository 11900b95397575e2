#pragma once

#include "components/docxrenderer/tables/Table.h"

namespace folioport::docxrenderer {

struct FoundTables {
    std::vector<Table> tables;  // the outermost ones, from the top
    GlyphNumbers otherGlyphs;
    /// With few lines or none, and with text beside them. They are tables only where that is a column of its own, so
    /// their glyphs are among the others, and they have taken no marks.
    std::vector<Table> besideText;
};

/// Makes tables of the grids that hold text, and of text that stands in rows with few lines or none. They take the
/// marks of their borders and shading.
FoundTables findTables(DrawnPage& page);

}  // namespace folioport::docxrenderer
