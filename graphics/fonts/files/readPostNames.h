#pragma once

#include <cstdint>
#include <string_view>
#include <unordered_map>

namespace folioport::graphics {

/// The glyphs of a "post" table by their names, which point into it; the last glyph of a name counts. A damaged table
/// gives none at all.
std::unordered_map<std::string_view, std::uint16_t> readPostNames(std::string_view post, int glyphCount);

}  // namespace folioport::graphics
