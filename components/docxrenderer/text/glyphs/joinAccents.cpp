#include "components/docxrenderer/text/glyphs/joinAccents.h"

#include <optional>

#include <unicode/normalizer2.h>
#include <unicode/uchar.h>

#include "components/docxrenderer/text/characterKinds.h"
#include "components/docxrenderer/thresholds.h"
#include "platform/text/utf8.h"

namespace folioport::docxrenderer {
namespace {

constexpr std::u32string_view spacingAccents = U"`´^ˆ~˜¯ˉ˘˙¨˚˝ˇ¸˛";
constexpr std::u32string_view combiningAccents =
    U"\u0300\u0301\u0302\u0302\u0303\u0303\u0304\u0304\u0306\u0307\u0308\u030A\u030B\u030C\u0327\u0328";

bool beginsWithMark(std::string_view text) {
    return static_cast<unsigned char>(text[0]) > '~' && (U_GET_GC_MASK(takeCharacter(text)) & U_GC_MN_MASK);
}

// A vowel, tone or nasal of India or South-East Asia, over or under what was drawn before it.
bool beginsWithSyllabicSign(std::string_view text) {
    return beginsWithMark(text) &&
           u_getIntPropertyValue(takeCharacter(text), UCHAR_INDIC_SYLLABIC_CATEGORY) != U_INSC_OTHER;
}

// What the glyph adds to a letter; empty unless it is an accent.
std::string markOf(std::string_view text) {
    if (beginsWithMark(text)) return std::string(text);
    const std::size_t accent = spacingAccents.find(takeCharacter(text));
    std::string mark;
    if (accent != spacingAccents.npos && text.empty()) appendUtf8(mark, combiningAccents[accent]);
    return mark;
}

bool mayBeAccent(std::string_view text) {
    return !text.empty() && (static_cast<unsigned char>(text[0]) >= '~' || text[0] == '^' || text[0] == '`');
}

constexpr std::size_t longestText = 64;  // that takes one more mark

bool takesAccents(std::string_view text) {
    return !text.empty() && text.size() < longestText && kindOf(text) >= CharacterKind::letter && markOf(text).empty();
}

// A mark without a width may stand at either end of its letter, so the order of drawing knows best.
std::optional<std::uint32_t> findLetter(const DrawnPage& page, GlyphGrid& grid, std::uint32_t accent) {
    const PageGlyph& glyph = page.glyphs[accent];
    const Look& look = page.looks[glyph.look];
    const graphics::Point centre = grid.centreOf(accent);
    const auto fromPage = graphics::Matrix::rotation(-look.angle * graphics::radiansPerDegree);
    const double slack = beginsWithMark(page.textOf(glyph)) ? threshold::blankEm * look.size : 0;

    std::optional<std::uint32_t> best;
    double nearest = 0;
    grid.forEachIn(
        {centre.x - look.size, centre.y - look.size, 2 * look.size, 2 * look.size}, [&](std::uint32_t other) {
            const PageGlyph& letter = page.glyphs[other];
            const graphics::Point offset = fromPage(centre - grid.centreOf(other));
            const double outside = std::abs(offset.x) - letter.advance / 2;
            if (outside >= slack || std::abs(offset.y) > threshold::accentRiseEm * look.size) return;
            if (!takesAccents(page.textOf(letter))) return;
            const double distance = std::max(outside, -slack) + std::abs(offset.y) - (other < accent ? slack : 0);
            if (!best || distance < nearest) best = other, nearest = distance;
        });
    return best;
}

std::optional<std::uint32_t> findSyllable(const DrawnPage& page, const GlyphGrid& grid, std::uint32_t sign) {
    std::uint32_t before = sign;
    while (before > 0 && page.glyphs[--before].textLength == 0) {
    }
    const std::string_view text = page.textOf(page.glyphs[before]);
    const graphics::Point offset = grid.centreOf(sign) - grid.centreOf(before);
    const bool isNear = std::hypot(offset.x, offset.y) <= page.looks[page.glyphs[sign].look].size;
    const bool takesSign = !text.empty() && text.size() < longestText && kindOf(text) != CharacterKind::blank;
    return before != sign && isNear && takesSign ? std::optional(before) : std::nullopt;
}

// An accent takes the place of the dot, so it is drawn on a letter without one.
std::string withMark(std::string_view letter, const std::string& mark) {
    std::string text = std::string(letter == "ı" ? "i" : letter == "ȷ" ? "j" : letter) + mark, composed;
    UErrorCode status = U_ZERO_ERROR;
    const icu::Normalizer2* normalizer = icu::Normalizer2::getNFCInstance(status);
    if (U_FAILURE(status)) return text;
    return normalizer->normalize(icu::UnicodeString::fromUTF8(text), status).toUTF8String(composed);
}

}  // namespace

void joinAccents(DrawnPage& page, GlyphGrid& grid) {
    for (std::uint32_t accent = 0; accent < page.glyphs.size(); ++accent) {
        const std::string_view own = page.textOf(page.glyphs[accent]);
        if (!mayBeAccent(own)) continue;
        const std::string mark = markOf(own);
        if (mark.empty()) continue;
        const bool isSyllabic = beginsWithSyllabicSign(own);
        const auto found = isSyllabic ? findSyllable(page, grid, accent) : findLetter(page, grid, accent);
        if (!found) continue;

        PageGlyph& letter = page.glyphs[*found];
        if (isSyllabic) widenOver(letter, page.glyphs[accent], page.looks[letter.look]);
        const std::string text =
            isSyllabic ? std::string(page.textOf(letter)) + mark : withMark(page.textOf(letter), mark);
        letter.textStart = page.text.size();
        letter.textLength = text.size();
        page.text += text;
        page.glyphs[accent].textLength = 0;
    }
}

}  // namespace folioport::docxrenderer
