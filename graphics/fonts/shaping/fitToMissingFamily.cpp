#include "graphics/fonts/shaping/fitToMissingFamily.h"

#include <algorithm>
#include <optional>

#include "graphics/fonts/faces/Face.h"
#include "graphics/fonts/faces/Shaper.h"
#include "graphics/fonts/installed/missingFamilies.h"
#include "platform/text/utf8.h"

namespace folioport::graphics {
namespace {

constexpr double mostStretch = 1.0 / 6;  // from letters of 0.6 em to those of half an em

char32_t baseLetterOf(char32_t character) {
    if (character == U'\u00A0') return ' ';
    return character < 0x80 ? character : textShaper().BaseLetterOf(character);
}

bool isOneEmWide(char32_t c) {
    return (c >= 0x2E80 && c < 0xD7A4) || (c >= 0xF900 && c < 0xFB00) || (c >= 0xFF01 && c < 0xFF61);
}

/// The share of the room round a glyph that stands before it; quotes keep to the words that they enclose.
std::optional<double> quoteShareBefore(std::string_view characters) {
    if (characters == "\u2018" || characters == "\u201C") return 1;
    if (characters == "\u2019" || characters == "\u201D") return 0;
    return std::nullopt;
}

/// That of the stand-in, which quotes keep in a face that has them in whole squares.
double unknownAdvance(const Font& font, double em, const Glyph& glyph, bool isFromElsewhere, std::string_view text) {
    if (!isFromElsewhere) return glyph.advance * font.missing->meanWidth;
    if (!font.missing->hasHalfSquares() || !quoteShareBefore(text)) return glyph.advance;
    const Face& standIn = Face::of(*font.file);
    return standIn.advance(standIn.glyphOf(takeCharacter(text))) * em / standIn.unitsPerEm();
}

/// The advance that the missing family has for a glyph's characters.
double ownAdvance(const Font& font, double em, const Glyph& glyph, bool isFromElsewhere, std::string_view characters) {
    const MissingFamily& family = *font.missing;
    const AsciiAdvances* known = family.advances[font.bold][font.italic];
    const double otherwise = unknownAdvance(font, em, glyph, isFromElsewhere, characters);
    double sum = 0;
    for (std::string_view text = characters; !text.empty();) {
        const char32_t character = takeCharacter(text);
        if (isOneEmWide(character)) return family.eastAsian ? em : otherwise;
        const char32_t letter = baseLetterOf(character);
        if (!known || letter >= known->size() || (*known)[letter] == 0) return otherwise;
        sum += (*known)[letter] * em / 1000;
    }
    return sum > 0 ? sum : otherwise;
}

/// Answers by how much the run has grown.
double fitRun(const Font& font, double em, ShapedRun& run, double shift) {
    double growth = 0;
    for (std::size_t i = run.steps.size(); i < run.glyphs.size(); ++i) run.steps.push_back(run.glyphs[i].advance);
    for (std::size_t i = 0; i < run.glyphs.size(); ++i) {
        Glyph& glyph = run.glyphs[i];
        glyph.x += shift + growth;
        if (glyph.advance <= 0) continue;
        const auto characters = std::string_view(run.text).substr(glyph.textStart, glyph.textLength);
        const double wanted = ownAdvance(font, em, glyph, run.font != font.file, characters);
        growth += wanted - glyph.advance;
        run.steps[i] += wanted - glyph.advance;
        glyph.stretch = std::clamp(wanted / glyph.advance, 1 - mostStretch, 1 + mostStretch);
        glyph.advance *= glyph.stretch;
        glyph.x += (wanted - glyph.advance) * quoteShareBefore(characters).value_or(0.5);
    }
    run.left += shift;
    run.width += growth;
    return growth;
}

}  // namespace

void fitToMissingFamily(const Font& font, double em, std::span<ShapedRun> runs) {
    std::vector<ShapedRun*> fromLeft;
    for (ShapedRun& run : runs) fromLeft.push_back(&run);
    std::ranges::stable_sort(fromLeft, {}, &ShapedRun::left);
    double shift = 0;
    for (ShapedRun* run : fromLeft) shift += fitRun(font, em, *run, shift);
}

}  // namespace folioport::graphics
