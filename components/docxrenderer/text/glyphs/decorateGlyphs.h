#pragma once

#include <span>
#include <vector>

#include "components/docxrenderer/page/DrawnPage.h"

namespace folioport::docxrenderer {

/// Underlines or strikes out the level glyphs with which a rule starts and ends. The rules are the boxes of level ones
/// that no table has taken; the answer tells for each whether it was used, and so is no art.
std::vector<bool> decorateGlyphs(DrawnPage& page, std::span<const graphics::Box> rules);

}  // namespace folioport::docxrenderer
