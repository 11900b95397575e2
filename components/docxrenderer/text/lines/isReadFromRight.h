#pragma once

#include "components/docxrenderer/text/lines/LineGlyph.h"

namespace folioport::docxrenderer {

/// The row has its gaps, and no blank glyphs. Most of the letters around it may be read from the right.
bool isReadFromRight(const DrawnPage& page, const LineGlyphs& row, bool isAmongRightToLeft);

}  // namespace folioport::docxrenderer
