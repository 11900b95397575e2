#include "components/docxrenderer/text/glyphs/joinAccents.h"

#include <optional>

#include <unicode/normalizer2.h>
#include <unicode/uchar.h>

#include "components/docxrenderer/text/characterKinds.h"
#include "components/docxrenderer/text/glyphs/glyphGeometry.h"
#include "components/docxrenderer/thresholds.h"
#include "platform/text/utf8.h"

namespace folioport::docxrenderer {
namespace {

constexpr std::u32string_view spacingAccents = U"`´^ˆ~˜¯ˉ˘˙¨˚˝ˇ¸˛";
constexpr std::u32string_view combiningAccents =
    U"\u0300\u0301\u0302\u0302\u0303\u0303\u0304\u0304\u0306\u0307\u0308\u030A\u030B\u030C\u0327\u0328";

// Joiners tell how the letter before them is drawn.
bool beginsWithMark(std::string_view text) {
    if (text.empty() || static_cast<unsigned char>(text[0]) <= '~') return false;
    const char32_t character = takeCharacter(text);
    return (U_GET_GC_MASK(character) & U_GC_MN_MASK) || u_hasBinaryProperty(character, UCHAR_JOIN_CONTROL);
}

// A joiner, or a vowel, tone or nasal of India or South-East Asia, over or under what was drawn before it.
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

bool isRightToLeftText(std::string_view text) { return !text.empty() && kindOf(text) == CharacterKind::rightToLeft; }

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

/// The neighbour in the order of drawing whose sign it is: the glyph before it, but among Hebrew and Arabic letters
/// that were drawn from the left the one behind it.
std::optional<std::uint32_t> findNeighbour(const DrawnPage& page, const GlyphGrid& grid, std::uint32_t sign) {
    constexpr std::uint32_t mostSigns = 8;  // on one letter
    const Look& look = page.looks[page.glyphs[sign].look];
    const auto fromPage = graphics::Matrix::rotation(-look.angle * graphics::radiansPerDegree);
    const auto offsetOf = [&](std::uint32_t other) { return fromPage(grid.centreOf(other) - grid.centreOf(sign)); };
    const auto isNear = [&](std::uint32_t other) {
        const graphics::Point offset = offsetOf(other);
        return other != sign && std::hypot(offset.x, offset.y) <= look.size;
    };
    const auto textAt = [&](std::uint32_t other) { return page.textOf(page.glyphs[other]); };

    std::uint32_t before = sign, behind = sign;
    while (before > 0 && page.glyphs[--before].textLength == 0) {
    }
    while (behind + 1 < page.glyphs.size() && behind < sign + mostSigns && beginsWithMark(textAt(behind))) ++behind;
    const bool isFromLeft = isRightToLeftText(textAt(behind)) && isNear(behind) &&
                            (!isNear(before) || offsetOf(before).x < offsetOf(behind).x);
    const std::uint32_t found = isFromLeft ? behind : before;
    const std::string_view text = textAt(found);
    const bool takesSign = !text.empty() && text.size() < longestText && kindOf(text) != CharacterKind::blank;
    return isNear(found) && takesSign ? std::optional(found) : std::nullopt;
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
        auto found = beginsWithMark(own) ? findNeighbour(page, grid, accent) : std::nullopt;
        if (!isSyllabic && !(found && isRightToLeftText(page.textOf(page.glyphs[*found]))))
            found = findLetter(page, grid, accent);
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
