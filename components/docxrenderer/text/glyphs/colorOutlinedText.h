#pragma once

#include "components/docxrenderer/page/DrawnPage.h"

namespace folioport::docxrenderer {

/// White text on bare paper gets the colour of its outline, since a document has only one colour for both. This comes
/// after findPaper().
void colorOutlinedText(DrawnPage& page);

}  // namespace folioport::docxrenderer
