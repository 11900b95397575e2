#pragma once

#include <span>
#include <vector>

#include "interfaces/drawing/GlyphRun.h"

namespace folioport::docxrenderer {

/// The glyphs of a run. A PDF that places each glyph itself may tell any widths; where those of the font fit the places
/// far better, the answer is a copy in `spare` that has these. The size is in points.
std::span<const Glyph> withTrueAdvances(const GlyphRun& run, double size, std::vector<Glyph>& spare);

}  // namespace folioport::docxrenderer
