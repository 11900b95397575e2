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

// Without serifs many letters are made of a few straight lines.
bool isPlain(const graphics::Path& outline) {
    constexpr std::size_t mostPoints = 18;
    return outline.points().size() <= mostPoints;
}

/// The letters of a face together: a subset may have others at its codes than those that are asked for.
struct Letters {
    explicit Letters(const graphics::Face& face) {
        std::optional<std::uint32_t> firstAdvance;
        for (const char32_t letter : std::u32string_view(U"ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz")) {
            const std::uint32_t glyph = face.glyphOf(letter);
            const auto outline = glyph ? face.outline(glyph) : std::nullopt;
            if (!outline || outline->isEmpty()) continue;
            ++count;
            plain += isPlain(*outline);
            if (!firstAdvance) firstAdvance = face.advance(glyph);
            haveOneWidth &= face.advance(glyph) == firstAdvance;
        }
    }

    int count = 0, plain = 0;
    bool haveOneWidth = true;
};

}  // namespace

graphics::FontKind kindOfFace(const graphics::Face& face) {
    constexpr int mostLettersForPlainOne = 8;  // without serifs
    const Letters letters(face);
    if (letters.haveOneWidth && firstGlyphOf(face, U"iltrI") && firstGlyphOf(face, U"mwnoaeMNO"))
        return graphics::FontKind::mono;

    const std::uint32_t straight = firstGlyphOf(face, U"THEFLNkvI");
    const bool hasSerifs =
        straight && !isPlain(*face.outline(straight)) && mostLettersForPlainOne * letters.plain <= letters.count;
    return hasSerifs ? graphics::FontKind::serif : graphics::FontKind::sans;
}

}  // namespace folioport::docxrenderer
