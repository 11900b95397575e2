#pragma once

#include "components/docxrenderer/page/DrawnPage.h"

namespace folioport::docxrenderer {

/// Gives each glyph the link in whose area its centre lies. Links that lead neither to an anchor nor to the web or to
/// mail are dropped, and those of one target get the same number.
void linkGlyphs(DrawnPage& page);

}  // namespace folioport::docxrenderer
