#pragma once

#include "components/docxrenderer/page/DrawnPage.h"

namespace folioport::docxrenderer {

/// Browsers draw the bullets of lists as small discs, rings and squares, each right before its text. They become
/// characters of it.
void readDrawnBullets(DrawnPage& page);

}  // namespace folioport::docxrenderer
