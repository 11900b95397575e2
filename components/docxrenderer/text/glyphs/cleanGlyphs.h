#pragma once

#include "components/docxrenderer/page/DrawnPage.h"

namespace folioport::docxrenderer {

/// Drops the glyphs outside the page and those that a later mark blanks out (`hidesBox`, and no picture), makes one
/// glyph of the same text at the same place, and joins accents with their letters. The glyphs get new numbers, so this
/// comes before all that keeps any.
void cleanGlyphs(DrawnPage& page);

}  // namespace folioport::docxrenderer
