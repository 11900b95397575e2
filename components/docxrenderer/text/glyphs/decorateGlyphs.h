#pragma once

#include "components/docxrenderer/page/DrawnPage.h"

namespace folioport::docxrenderer {

/// Underlines or strikes out the level glyphs with which a rule starts and ends, and takes that rule. It comes after
/// the tables, whose borders are no underlines.
void decorateGlyphs(DrawnPage& page);

}  // namespace folioport::docxrenderer
