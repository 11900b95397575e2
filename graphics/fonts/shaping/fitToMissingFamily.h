#pragma once

#include "graphics/fonts/shapeText.h"

namespace folioport::graphics {

/// Gives the glyphs of a stand-in the advances of the missing family. An outline is stretched by a sixth at most, and
/// centred in what remains. `em` is in millimetres.
void fitToMissingFamily(const Font& font, double em, std::span<ShapedRun> runs);

}  // namespace folioport::graphics
