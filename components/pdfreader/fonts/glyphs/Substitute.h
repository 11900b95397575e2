#pragma once

#include <optional>

#include "components/pdfreader/fonts/glyphs/FontFamily.h"
#include "components/pdfreader/fonts/glyphs/FoundGlyph.h"
#include "graphics/fonts/findFont.h"

namespace folioport::pdfreader {

/// The installed face that stands for a font without a program of its own.
class Substitute {
public:
    /// Throws Failure when no font is installed at all.
    Substitute(const GrFont& font, const FontFamily& family);

    /// These give a glyph without text. One that no face has is glyph 0 and leaves no ink.
    FoundGlyph glyphNamed(std::string_view name) const;
    /// What the face lacks comes from another.
    FoundGlyph glyphOf(std::u32string_view text) const;
    /// By its number in the missing TrueType font.
    FoundGlyph glyphNumbered(std::uint32_t id) const;
    /// The sign that a byte addresses in a family such as Wingdings; 0 in a family of letters.
    char32_t signOf(std::uint8_t code) const;

private:
    FoundGlyph ownGlyph(std::uint32_t id) const;

    graphics::Font font_;
    bool isVertical_;
};

}  // namespace folioport::pdfreader
