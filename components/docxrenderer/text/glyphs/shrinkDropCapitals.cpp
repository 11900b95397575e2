#include "components/docxrenderer/text/glyphs/shrinkDropCapitals.h"

#include <span>

#include "components/docxrenderer/text/characterKinds.h"
#include "components/docxrenderer/thresholds.h"

namespace folioport::docxrenderer {
namespace {

double sizeOf(const DrawnPage& page, const PageGlyph& glyph) { return page.looks[glyph.look].size; }

bool dwarfs(const DrawnPage& page, const PageGlyph& large, const PageGlyph& small) {
    return sizeOf(page, large) >= threshold::dropCapitalRatio * sizeOf(page, small);
}

bool isLoneLetter(const DrawnPage& page, std::size_t number) {
    const PageGlyph& glyph = page.glyphs[number];
    if (page.looks[glyph.look].angle != 0 || kindOf(page.textOf(glyph)) != CharacterKind::letter) return false;
    const auto isInWord = [&](const PageGlyph& other) { return other.look == glyph.look && other.y == glyph.y; };
    return (number == 0 || !isInWord(page.glyphs[number - 1])) &&
           (number + 1 == page.glyphs.size() || !isInWord(page.glyphs[number + 1]));
}

bool isBeside(const DrawnPage& page, const PageGlyph& capital, const PageGlyph& glyph) {
    const double em = sizeOf(page, glyph);
    return page.looks[glyph.look].angle == 0 &&
           glyph.y > capital.y - threshold::glyphAscentEm * sizeOf(page, capital) && glyph.y < capital.y + em / 2 &&
           std::abs(glyph.x - capital.x - capital.advance) < threshold::dropCapitalGapEm * em;
}

/// The first glyph of each of these lines that begins right beside the capital.
std::vector<PageGlyph*> startsBeside(const DrawnPage& page, const PageGlyph& capital, std::span<PageGlyph> lines) {
    std::vector<PageGlyph*> starts;
    for (PageGlyph& glyph : lines) {
        if (!dwarfs(page, capital, glyph)) break;
        const double halfLine = sizeOf(page, glyph) / 2;
        if (page.textOf(glyph) == " " || (!starts.empty() && glyph.y < starts.back()->y + halfLine)) continue;
        if (!isBeside(page, capital, glyph)) break;
        starts.push_back(&glyph);
    }
    return starts;
}

/// Word processors draw the capital after its paragraph.
std::span<PageGlyph> linesBefore(DrawnPage& page, std::size_t number) {
    const PageGlyph& capital = page.glyphs[number];
    std::size_t first = number;
    while (first > 0 && number - first < threshold::dropCapitalTextGlyphs &&
           dwarfs(page, capital, page.glyphs[first - 1]))
        --first;
    while (first < number && !isBeside(page, capital, page.glyphs[first])) ++first;
    return std::span(page.glyphs).subspan(first, number - first);
}

/// A mere unit or exponent beside a large letter is too short for that.
bool beginsLineOfText(const DrawnPage& page, const PageGlyph* start, const PageGlyph* nextStart) {
    return nextStart - start >= threshold::dropCapitalLineGlyphs &&
           kindOf(page.textOf(*start)) == CharacterKind::letter;
}

void shrink(PageGlyph& capital, std::span<PageGlyph* const> starts) {
    capital.look = starts[0]->look;
    capital.y = starts[0]->y;
    // A first line that begins further right than the second has a blank after the capital.
    capital.advance = std::max(0.0f, std::min(starts[0]->x, starts[1]->x) - capital.x);
    for (PageGlyph* start : starts.subspan(1)) {
        start->advance += start->x - capital.x;
        start->x = capital.x;
    }
}

}  // namespace

void shrinkDropCapitals(DrawnPage& page) {
    for (std::size_t number = 0; number < page.glyphs.size(); ++number) {
        if (!isLoneLetter(page, number)) continue;
        PageGlyph& glyph = page.glyphs[number];
        for (const std::span<PageGlyph> lines :
             {std::span(page.glyphs).subspan(number + 1), linesBefore(page, number)}) {
            const std::vector<PageGlyph*> starts = startsBeside(page, glyph, lines);
            if (starts.size() < 2 || !beginsLineOfText(page, starts[0], starts[1])) continue;
            shrink(glyph, starts);
            break;
        }
    }
}

}  // namespace folioport::docxrenderer
