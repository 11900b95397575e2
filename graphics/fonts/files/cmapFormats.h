#pragma once

#include "graphics/fonts/files/CFontFileTrueType.h"

namespace folioport::graphics {

/// What the subtable at `offset` says of its own length.
std::uint32_t cmapSubtableLength(const CFontFileBase& file, std::int64_t offset, bool& ok);

/// Glyph 0 for a code that isn't mapped, a format that isn't known and a subtable that leaves the file.
std::uint16_t glyphInCmap(const CFontFileBase& file, const CFontFileTrueType::CmapEntry& cmap, std::uint32_t code);

}  // namespace folioport::graphics
