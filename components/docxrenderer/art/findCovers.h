#pragma once

#include "components/docxrenderer/art/Illustration.h"
#include "components/docxrenderer/page/DrawnPage.h"

namespace folioport::docxrenderer {

/// The pictures that have invisible text on them or hide earlier text, as scans do. That text becomes black and
/// `covered`, and the covers take all marks that lie within them.
std::vector<Illustration> findCovers(DrawnPage& page);

}  // namespace folioport::docxrenderer
