/*
 * Places the codes of a string along its line and turns placed glyphs into outlines. placeGlyphs()
 * moves a point in user space from glyph to glyph, with every step taken through the text matrix
 * by textVector(). outlineOf() later puts each outline at the origin that was stored then, so the
 * font, size and matrix must still be those of the placing.
 */
#include "components/pdfreader/text/ShownGlyph.h"

#include "graphics/fonts/glyphOutline.h"
#include "interfaces/drawing/GlyphRun.h"

namespace folioport::pdfreader {
namespace {

Point textVector(const GrTextState& text, Point vector) {
    const Matrix& m = text.matrix;
    const double x = vector.x * text.horizScaling;
    return {m.a * x + m.c * vector.y, m.b * x + m.d * vector.y};
}

Point alongTheLine(const GrTextState& text, double distance) {
    return textVector(text, text.font->writingMode() == 0 ? Point{distance, 0} : Point{0, distance});
}

}  // namespace

Point placeGlyphs(const GrTextState& text, std::string_view& bytes, Point point, std::vector<ShownGlyph>& glyphs,
                  std::size_t most) {
    const Matrix sized = sizedTextMatrix(text);
    const Point rise = textVector(text, {0, text.rise}), forwards = alongTheLine(text, 1);
    while (!bytes.empty() && glyphs.size() < most) {
        const DecodedChar character = text.font->decodeNextChar(bytes);
        // Word spacing belongs to the one-byte code 32 alone, so a two-byte code that holds a 32
        // gets none.
        const bool isSpace = character.length == 1 && bytes.front() == ' ';
        // The rise shifts the glyph but not the point, so it doesn't add up along the line.
        glyphs.push_back({character, point + rise - sized(character.origin)});
        // The advance grows with the font size, the spacings don't: at size 10, an advance of 0.5
        // and a character spacing of 1 make 6 units of text space.
        point = point + sized(character.advance) + forwards * (text.charSpacing + (isSpace ? text.wordSpacing : 0));
        bytes.remove_prefix(character.length);
    }
    return point;
}

Point pointAfterGap(const GrTextState& text, double gap, Point point) {
    return point + alongTheLine(text, -gap * textUnitsPerGlyphUnit * text.fontSize);
}

Matrix sizedTextMatrix(const GrTextState& text) {
    const Point right = textVector(text, {text.fontSize, 0}), up = textVector(text, {0, text.fontSize});
    return {right.x, right.y, up.x, up.y, 0, 0};
}

Matrix outlineMatrix(const Matrix& sizedText, const FoundGlyph& glyph, Point origin) {
    // The -1 turns the y axis of the outline round, and the slant moves what is above the baseline
    // to the right.
    Matrix matrix = Matrix{glyph.stretch, 0, glyph.slant ? -GlyphRun::slanting : 0, -1, 0, 0}.then(sizedText);
    matrix.e = origin.x;
    matrix.f = origin.y;
    return matrix;
}

GrPath outlineOf(const GrTextState& text, ShownGlyphs glyphs) {
    const Matrix sized = sizedTextMatrix(text);
    GrPath outline;
    for (const auto& [character, origin] : glyphs) {
        const FoundGlyph& glyph = text.font->glyphs().glyphFor(character);
        if (!glyph.hasInk || !glyph.file) continue;
        outline.append(graphics::glyphOutline(glyph.file, glyph.id), outlineMatrix(sized, glyph, origin));
    }
    return outline;
}

}  // namespace folioport::pdfreader
