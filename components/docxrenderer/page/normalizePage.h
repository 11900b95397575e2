#pragma once

#include "components/docxrenderer/page/DrawnPage.h"

namespace folioport::docxrenderer {

/// Turns the page so that most of its glyphs stand upright, and scales one down that is too large for a document.
void normalizePage(DrawnPage& page);

}  // namespace folioport::docxrenderer
