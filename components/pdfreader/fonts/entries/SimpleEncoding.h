#pragma once

#include "graphics/fonts/files/EncodingNames.h"

namespace folioport::pdfreader {

class GrFont;

/// The glyph name of each code of a simple font. The names live as long as the font.
struct SimpleEncoding {
    static SimpleEncoding of(const GrFont& font);

    graphics::EncodingNames names;
    bool isGiven = false;  // by the dictionary, or as that of a standard font
    bool hasMacRomanBase = false;
};

}  // namespace folioport::pdfreader
