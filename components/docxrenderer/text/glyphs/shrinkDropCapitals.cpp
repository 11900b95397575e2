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
    return number == 0 || page.glyphs[number - 1].look != glyph.look || page.glyphs[number - 1].y != glyph.y;
}

/// The first glyph of each line that is drawn after the capital and begins right beside it.
std::vector<PageGlyph*> startsBeside(const DrawnPage& page, const PageGlyph& capital, std::span<PageGlyph> rest) {
    std::vector<PageGlyph*> starts;
    for (PageGlyph& glyph : rest) {
        if (!dwarfs(page, capital, glyph)) break;
        const double em = sizeOf(page, glyph), halfLine = em / 2;
        if (page.textOf(glyph) == " " || (!starts.empty() && glyph.y < starts.back()->y + halfLine)) continue;
        const bool isBeside = glyph.y > capital.y - sizeOf(page, capital) && glyph.y < capital.y + halfLine &&
                              std::abs(glyph.x - capital.x - capital.advance) < threshold::dropCapitalGapEm * em;
        if (!isBeside || page.looks[glyph.look].angle != 0) break;
        starts.push_back(&glyph);
    }
    return starts;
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
    for (std::size_t number = 0; number + 1 < page.glyphs.size(); ++number) {
        PageGlyph& glyph = page.glyphs[number];
        if (glyph.look == page.glyphs[number + 1].look || !isLoneLetter(page, number)) continue;
        const std::vector<PageGlyph*> starts = startsBeside(page, glyph, std::span(page.glyphs).subspan(number + 1));
        if (starts.size() > 1 && beginsLineOfText(page, starts[0], starts[1])) shrink(glyph, starts);
    }
}

}  // namespace folioport::docxrenderer
