#pragma once

#include <span>

#include "components/docxrenderer/page/DrawnPage.h"

namespace folioport::docxrenderer {

/// Paints a box of the page on white, with some of its marks (ascending) and the runs of some of its glyphs. The answer
/// is a PNG file, or a JPEG file where it mostly shows JPEG pictures.
Picture paintArt(const DrawnPage& page, const graphics::Box& box, std::span<const std::uint32_t> marks,
                 const GlyphNumbers& glyphs);

}  // namespace folioport::docxrenderer
