#pragma once

#include "graphics/raster/SRasterizer.h"
#include "graphics/raster/glyphs/GlyphCache.h"

namespace folioport::graphics {

/// Paints a glyph with the fill paint: its image from the thread's cache, or the outline of a large one. The look's
/// matrix counts in place of the state's.
void fillGlyph(SRasterizer& rasterizer, const std::shared_ptr<const FontFile>& font, std::uint32_t id,
               const GlyphLook& look);

}  // namespace folioport::graphics
