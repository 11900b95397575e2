#include "components/docxrenderer/text/lines/isReadFromRight.h"

#include <algorithm>
#include <optional>

#include "components/docxrenderer/text/characterKinds.h"
#include "components/docxrenderer/thresholds.h"

namespace folioport::docxrenderer {
namespace {

bool isLeftwards(const LineGlyph& glyph) { return glyph.kind == CharacterKind::rightToLeft; }

/// Word processors draw the pieces of a line in the order of reading. Browsers always draw from the left, which tells
/// nothing.
bool wasDrawnFromRight(const LineGlyphs& row) {
    const LineGlyph* last = nullptr;
    bool wasDrawnSo = false;
    for (const LineGlyph& glyph : row) {
        if (glyph.gap >= LineGlyph::tab) last = nullptr;
        if (!glyph.isLetter()) continue;
        if (last && isLeftwards(*last) != isLeftwards(glyph)) {
            if (last->number < glyph.number) return false;
            wasDrawnSo = true;
        }
        last = &glyph;
    }
    return wasDrawnSo;
}

/// The level line that was drawn just before the glyph of that number, or with a step of 1 just after it.
std::optional<Extent> lineDrawnBeside(const DrawnPage& page, const LineGlyph& end, int step) {
    constexpr int mostGlyphs = 300;
    const auto isOn = [&](const PageGlyph& glyph, double baseLine) {
        return std::abs(glyph.y - baseLine) <= threshold::sameBaseLineEm * end.size;
    };
    const double widestGap = threshold::widestJustifiedBlankEm * end.size;
    std::optional<Extent> line;
    double baseLine = 0;
    std::size_t number = end.number + step;
    for (int i = 0; i < mostGlyphs && number < page.glyphs.size(); ++i, number += step) {
        const PageGlyph& glyph = page.glyphs[number];
        if (page.looks[glyph.look].angle != 0) break;
        if (page.textOf(glyph) == " " || (!line && isOn(glyph, end.baseLine))) continue;
        const Extent joined = Extent{glyph.x, glyph.x + glyph.advance}.joined(line);
        if (line && (!isOn(glyph, baseLine) || joined.width() > line->width() + widestGap)) break;
        baseLine = glyph.y;
        line = joined;
    }
    return line;
}

/// A shorter line begins where the one beside it does.
std::optional<bool> beginsOnRight(const DrawnPage& page, const LineGlyphs& row) {
    if (page.looks[page.glyphs[row[0].number].look].angle != 0) return std::nullopt;
    const auto [first, last] = std::ranges::minmax_element(row, {}, &LineGlyph::number);
    for (const auto& other : {lineDrawnBeside(page, *first, -1), lineDrawnBeside(page, *last, 1)}) {
        if (!other) continue;
        const double onLeft = row.front().left - other->left, onRight = other->right - row.back().right;
        if (std::abs(onRight) <= threshold::samePlace && onLeft > row[0].size) return true;
        if (std::abs(onLeft) <= threshold::samePlace && onRight > row[0].size) return false;
    }
    return std::nullopt;
}

}  // namespace

// The sign that ends a sentence tells where the line ends. Without one, a line with letters of both directions is most
// likely read as those around it.
bool isReadFromRight(const DrawnPage& page, const LineGlyphs& row, bool isAmongRightToLeft) {
    const auto leftwards = std::ranges::count_if(row, isLeftwards);
    if (leftwards == 0 && !isAmongRightToLeft) return false;
    const auto isSign = [&](const LineGlyph& glyph) { return isSentenceSign(page.textOf(page.glyphs[glyph.number])); };
    const bool signOnLeft = isSign(row.front()), signOnRight = isSign(row.back());
    if (signOnLeft != signOnRight) return signOnLeft;
    const auto letters = std::ranges::count_if(row, &LineGlyph::isLetter);
    if (isAmongRightToLeft) return leftwards > 0 || letters == 0;
    if (leftwards == letters || wasDrawnFromRight(row)) return true;
    if (2 * leftwards <= letters) return false;
    return beginsOnRight(page, row).value_or(isLeftwards(*std::ranges::find_if(row, &LineGlyph::isLetter)));
}

}  // namespace folioport::docxrenderer
