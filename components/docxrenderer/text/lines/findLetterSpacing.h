#pragma once

#include "components/docxrenderer/text/lines/LineGlyph.h"

namespace folioport::docxrenderer {

/// Gives letters that are spaced alike their spacing, and also the shorter words beside them that are set so. The row
/// has no blank glyphs any more; the gaps tell where they were.
void findLetterSpacing(LineGlyphs& row);

}  // namespace folioport::docxrenderer
