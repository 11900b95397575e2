#pragma once

#include "components/docxrenderer/text/glyphs/GlyphGrid.h"

namespace folioport::docxrenderer {

/// Adds each accent or combining mark to the text of the letter on which it is drawn, and leaves it without text.
void joinAccents(DrawnPage& page, GlyphGrid& grid);

}  // namespace folioport::docxrenderer
