#pragma once

#include <span>

#include "components/docxrenderer/text/Line.h"

namespace folioport::docxrenderer {

/// The lines that some glyphs of a page make: the level ones from the top, then the vertical ones from the right, then
/// the turned ones, those of one angle in their own order of reading.
std::vector<Line> findLines(const DrawnPage& page, std::span<const std::uint32_t> glyphs);

}  // namespace folioport::docxrenderer
