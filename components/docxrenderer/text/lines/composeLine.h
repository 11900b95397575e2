#pragma once

#include "components/docxrenderer/text/lines/LineGlyph.h"
#include "components/docxrenderer/text/lines/findGaps.h"

namespace folioport::docxrenderer {

/// The line of a row, with all measures along and across its own direction, also those of its box. Most of the letters
/// around it may be read from the right.
Line composeLine(const DrawnPage& page, LineGlyphs row, WideGaps wideGaps, bool isAmongRightToLeft);

}  // namespace folioport::docxrenderer
