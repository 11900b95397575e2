#include "graphics/fonts/shaping/fitToMissingFamily.h"

#include <algorithm>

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

/// The advance that the missing family has for a glyph's characters.
double ownAdvance(const Font& font, double em, const ShapedRun& run, const Glyph& glyph) {
    const MissingFamily& family = *font.missing;
    const AsciiAdvances* known = family.advances[font.bold][font.italic];
    const double otherwise = glyph.advance * (run.font == font.file ? family.meanWidth : 1);
    double sum = 0;
    for (auto text = std::string_view(run.text).substr(glyph.textStart, glyph.textLength); !text.empty();) {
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
        const double wanted = ownAdvance(font, em, run, glyph);
        growth += wanted - glyph.advance;
        run.steps[i] += wanted - glyph.advance;
        glyph.stretch = std::clamp(wanted / glyph.advance, 1 - mostStretch, 1 + mostStretch);
        glyph.advance *= glyph.stretch;
        glyph.x += (wanted - glyph.advance) / 2;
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
