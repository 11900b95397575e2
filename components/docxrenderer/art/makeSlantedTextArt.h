#pragma once

#include "components/docxrenderer/page/DrawnPage.h"

namespace folioport::docxrenderer {

/// Turns the visible glyphs that are neither level nor turned by a quarter into marks: no paragraph can lie so. Glyphs
/// and marks get new numbers.
void makeSlantedTextArt(DrawnPage& page);

}  // namespace folioport::docxrenderer
