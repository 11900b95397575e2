#pragma once

#include "components/docxrenderer/text/lines/LineGlyph.h"

namespace folioport::docxrenderer {

/// Marks the gaps in which a fraction stands, whose digits are in the rows above and below. The rows are sorted from
/// the top, and their glyphs from the left.
void findFractions(std::vector<LineGlyphs>& rows);

}  // namespace folioport::docxrenderer
