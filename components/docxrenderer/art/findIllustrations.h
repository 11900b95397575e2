#pragma once

#include "components/docxrenderer/art/Illustration.h"
#include "components/docxrenderer/page/DrawnPage.h"

namespace folioport::docxrenderer {

/// What becomes of the marks that are still art, from the back to the front. Pieces are opaque and show what lies
/// under them, so the larger ones come first; the pictures follow, since no art lies over them.
std::vector<Illustration> findIllustrations(const DrawnPage& page);

}  // namespace folioport::docxrenderer
