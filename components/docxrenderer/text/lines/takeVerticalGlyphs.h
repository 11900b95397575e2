#pragma once

#include "components/docxrenderer/text/lines/LineGlyph.h"

namespace folioport::docxrenderer {

/// Takes the East Asian text that runs downwards out of upright glyphs, which are in the order of drawing: in a block
/// of such text places alone don't tell rows from columns. The answer is measured as text that is turned by 90 degrees.
LineGlyphs takeVerticalGlyphs(LineGlyphs& upright);

}  // namespace folioport::docxrenderer
