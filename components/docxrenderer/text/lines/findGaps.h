#pragma once

#include "components/docxrenderer/text/lines/LineGlyph.h"

namespace folioport::docxrenderer {

enum class WideGaps { tabs, blanks };

/// Tells each glyph of a row its spacing and the gap on its left. Blank glyphs and the dots of leaders are taken out.
void findGaps(LineGlyphs& row, WideGaps wideGaps);

}  // namespace folioport::docxrenderer
