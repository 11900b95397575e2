#pragma once

#include <array>
#include <string_view>

namespace folioport::pdfreader {

class GrFont;

using GlyphNames = std::array<std::string_view, 256>;

/// The glyph name of each code of a simple font. The names live as long as the font.
struct SimpleEncoding {
    static SimpleEncoding of(const GrFont& font);

    GlyphNames names;
    bool isGiven = false;  // by the dictionary, or as that of a standard font
    bool hasMacRomanBase = false;
};

}  // namespace folioport::pdfreader
