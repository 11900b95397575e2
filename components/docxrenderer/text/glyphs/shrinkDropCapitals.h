#pragma once

#include "components/docxrenderer/page/DrawnPage.h"

namespace folioport::docxrenderer {

/// Makes a capital that hangs down beside several lines the ordinary first letter of its word. Those lines take over
/// its room, so that they stay in their paragraph.
void shrinkDropCapitals(DrawnPage& page);

}  // namespace folioport::docxrenderer
