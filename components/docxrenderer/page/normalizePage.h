#pragma once

#include "components/docxrenderer/page/DrawnPage.h"

namespace folioport::docxrenderer {

/// Turns the page so that most of its glyphs stand upright, and gives it a size that a document can have.
void normalizePage(DrawnPage& page);

}  // namespace folioport::docxrenderer
