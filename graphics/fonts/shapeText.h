#pragma once

#include <string>
#include <vector>

#include "graphics/fonts/findFont.h"
#include "interfaces/drawing/GlyphRun.h"

namespace folioport::graphics {

enum class Direction { leftToRight, rightToLeft };

struct ShapingOptions {
    bool kerning = false;
    bool ligatures = false;  // the optional ones
};

/// A piece of a text in one script and one face. Its glyphs go from left to right; their places count from the left end
/// of the whole text's base line.
struct ShapedRun {
    std::shared_ptr<const FontFile> font;
    std::string text;  // Unicode, also where the font is addressed by bytes
    std::vector<Glyph> glyphs;
    bool embolden = false;
    bool slant = false;

    GlyphRun view(GlyphRun::Paint paint = GlyphRun::fill) const { return {font, text, glyphs, paint, embolden, slant}; }
};

/// The runs of a text, in reading order; the size is in points. Any thread may call it.
std::vector<ShapedRun> shapeText(const Font& font, double size, std::string_view text,
                                 Direction direction = Direction::leftToRight, const ShapingOptions& options = {});

}  // namespace folioport::graphics
