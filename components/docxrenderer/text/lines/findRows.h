#pragma once

#include "components/docxrenderer/text/lines/LineGlyph.h"

namespace folioport::docxrenderer {

/// Sorts glyphs of one direction, given in the order of drawing, into those of each line: from the top, and each from
/// the left. Scripts are marked, and are in the row of their neighbour. No row holds only blanks.
std::vector<LineGlyphs> findRows(const LineGlyphs& glyphs);

}  // namespace folioport::docxrenderer
