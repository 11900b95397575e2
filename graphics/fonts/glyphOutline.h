#pragma once

#include <cstdint>
#include <memory>

#include "graphics/drawing/Path.h"
#include "interfaces/drawing/FontFile.h"

namespace folioport::graphics {

/// The unhinted outline in em, y growing downwards; empty for a glyph that FreeType refuses. The outer figures of all
/// faces turn the same way, so that glyphs unite when they are filled together. Any thread may call these.
Path glyphOutline(const std::shared_ptr<const FontFile>& font, std::uint32_t id);

/// In em; 0 for a glyph that FreeType refuses.
double glyphAdvance(const std::shared_ptr<const FontFile>& font, std::uint32_t id);

}  // namespace folioport::graphics
