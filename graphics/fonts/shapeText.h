#pragma once

#include <span>
#include <string>
#include <vector>

#include "graphics/fonts/findFont.h"
#include "interfaces/drawing/GlyphRun.h"

namespace folioport::graphics {

enum class Direction { leftToRight, rightToLeft };

struct ShapingOptions {
    bool kerning = false;
    bool ligatures = false;                          // the optional ones
    bool ownWidths = false;                          // a missing family keeps its advances, as far as they are known
    Ideographs ideographs = Ideographs::simplified;  // where neither the font nor kana or hangul tell the forms
};

/// A piece of a text in one script and one face. Its glyphs go from left to right; their places count from the left end
/// of the whole text's base line.
struct ShapedRun {
    std::shared_ptr<const FontFile> font;
    std::string text;  // Unicode, also where the font is addressed by bytes
    std::vector<Glyph> glyphs;
    bool embolden = false;
    bool slant = false;
    double left = 0;  // millimetres: the piece of the base line that it takes
    double width = 0;
    std::vector<float> steps;  // how far each glyph moves the pen; empty where that is its advance

    float stepOf(std::size_t glyph) const { return steps.empty() ? glyphs[glyph].advance : steps[glyph]; }
    GlyphRun view(GlyphRun::Paint paint = GlyphRun::fill) const { return {font, text, glyphs, paint, embolden, slant}; }
};

/// The runs of a text, in reading order; the size is in points. A cluster that the font's face lacks comes whole from
/// another face; one that no face has is glyph 0. Control characters show nothing, a tab shows a blank. The direction
/// is that of the whole: words and numbers within it go their own way. Any thread may call it.
std::vector<ShapedRun> shapeText(const Font& font, double size, std::string_view text,
                                 Direction direction = Direction::leftToRight, const ShapingOptions& options = {});

/// In millimetres.
double widthOf(std::span<const ShapedRun> runs);

}  // namespace folioport::graphics
