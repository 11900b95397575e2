#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "graphics/drawing/Path.h"
#include "graphics/raster/glyphs/GlyphCache.h"

namespace folioport::graphics {

/// Paints a glyph's outline into `pixels`, which the image then views; nothing when it would be too large for the
/// cache.
std::optional<SGlyphImage> renderOutline(const Path& outline, const GlyphLook& look, std::vector<std::uint8_t>& pixels);

}  // namespace folioport::graphics
