#pragma once

#include "components/docxrenderer/page/DrawnPage.h"

namespace folioport::docxrenderer {

/// Turns the visible glyphs whose angle is no multiple of 90 degrees into marks: no paragraph can lie so. Glyphs and
/// marks get new numbers.
void makeSlantedTextArt(DrawnPage& page);

}  // namespace folioport::docxrenderer
