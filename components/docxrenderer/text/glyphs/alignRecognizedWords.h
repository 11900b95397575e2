#pragma once

#include "components/docxrenderer/page/DrawnPage.h"

namespace folioport::docxrenderer {

/// Text that was recognized in a picture is drawn invisibly, and seldom in the picture's font: a word may reach into
/// the next one, or stand on the lowest point of its letters. Here each gets the room and the base line that it has in
/// the picture. This comes before cleanGlyphs(), which takes equal letters at one place for one.
void alignRecognizedWords(DrawnPage& page);

}  // namespace folioport::docxrenderer
