#include "components/docxrenderer/text/glyphs/kindOfFace.h"

namespace folioport::docxrenderer {
namespace {

// A subset has only some of the letters.
std::uint32_t firstGlyphOf(const graphics::Face& face, std::u32string_view letters) {
    for (const char32_t letter : letters) {
        const std::uint32_t glyph = face.glyphOf(letter);
        if (const auto outline = glyph ? face.outline(glyph) : std::nullopt; outline && !outline->isEmpty())
            return glyph;
    }
    return 0;
}

}  // namespace

graphics::FontKind kindOfFace(const graphics::Face& face) {
    const std::uint32_t narrow = firstGlyphOf(face, U"iltrI"), wide = firstGlyphOf(face, U"mwnoaeMNO");
    if (narrow && wide && face.advance(narrow) == face.advance(wide)) return graphics::FontKind::mono;

    // Without serifs these are made of a few straight lines.
    constexpr std::size_t mostPlainPoints = 18;
    const std::uint32_t straight = firstGlyphOf(face, U"THEFLNkvI");
    const bool hasSerifs = straight && face.outline(straight)->points().size() > mostPlainPoints;
    return hasSerifs ? graphics::FontKind::serif : graphics::FontKind::sans;
}

}  // namespace folioport::docxrenderer
