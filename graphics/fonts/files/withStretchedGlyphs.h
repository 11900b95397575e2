#pragma once

#include <compare>

#include "graphics/fonts/files/CFontFileTrueType.h"

namespace folioport::graphics {

/// A glyph of a TrueType font, made wider or narrower.
struct StretchedGlyph {
    static constexpr int unstretched = 1 << 14;

    std::uint16_t glyph;
    std::int16_t factor;

    auto operator<=>(const StretchedGlyph&) const = default;
};

/// The font's file with these glyphs behind its own, each a composite of one part. It has TrueType outlines, and no
/// more than 65,535 glyphs with them.
std::string withStretchedGlyphs(const CFontFileTrueType& font, std::span<const StretchedGlyph> added);

}  // namespace folioport::graphics
