#pragma once

#include "components/docxrenderer/page/DrawnPage.h"

namespace folioport::docxrenderer {

/// Tells the white marks that lie on bare paper that they are `paper`.
void findPaper(DrawnPage& page);

}  // namespace folioport::docxrenderer
