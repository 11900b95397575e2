#include "components/docxrenderer/text/lines/findGaps.h"

#include <algorithm>

#include "components/docxrenderer/text/lines/findLetterSpacing.h"
#include "components/docxrenderer/thresholds.h"

namespace folioport::docxrenderer {
namespace {

void takeOutBlanks(LineGlyphs& row) {
    for (std::size_t i = 1; i < row.size(); ++i) {
        if (row[i - 1].isBlank() && row[i].gap == LineGlyph::none) row[i].gap = LineGlyph::drawnBlank;
    }
    std::erase_if(row, [](const LineGlyph& glyph) { return glyph.isBlank(); });
}

/// Without a drawn blank, and as a share of the size.
double narrowestBlank(const LineGlyph& last, const LineGlyph& glyph) {
    const bool isMixed = areMixed(last, glyph);
    if (isMixed && std::max(last.kind, glyph.kind) == CharacterKind::hangul) return threshold::koreanMixedBlankEm;
    const bool areIdeographs = last.kind == CharacterKind::chineseOrJapanese && glyph.kind == last.kind;
    return isMixed || areIdeographs ? threshold::ideographBlankEm : threshold::blankEm;
}

LineGlyph::Gap gapBetween(const LineGlyph& last, const LineGlyph& glyph, float width, WideGaps wideGaps) {
    if (wideGaps == WideGaps::tabs && width > threshold::tabEm * std::max(last.size, glyph.size)) return LineGlyph::tab;
    if (glyph.gap == LineGlyph::fraction) return LineGlyph::fraction;
    const bool areStacked = last.script && glyph.script && last.script != glyph.script;
    if (areStacked && -width > threshold::stackedWordEm * glyph.size) return LineGlyph::blank;
    const double em = (last.size + glyph.size) / 2;
    const bool isDrawn = glyph.gap == LineGlyph::drawnBlank;
    if (width > em * (isDrawn ? threshold::drawnBlankEm : narrowestBlank(last, glyph))) return LineGlyph::blank;
    return areMixed(last, glyph) && width > threshold::blankEm * em ? LineGlyph::room : LineGlyph::none;
}

/// Behind the dots that begin at `first`, or behind hyphens with blanks between them; others draw the lines of a table.
LineGlyphs::iterator endOfLeader(LineGlyphs::iterator first, LineGlyphs::iterator end) {
    const bool isHyphen = first->kind == CharacterKind::hyphen;
    if (!isHyphen && first->kind != CharacterKind::dot) return first;
    return std::find_if_not(first + 1, end, [&](const LineGlyph& glyph) {
        return glyph.kind == first->kind && (!isHyphen || glyph.gap != LineGlyph::none);
    });
}

void takeOutLeaders(LineGlyphs& row) {
    auto kept = row.begin();
    for (auto glyph = row.begin(); glyph != row.end();) {
        const auto next = endOfLeader(glyph, row.end());
        if (next - glyph >= threshold::leaderDots && kept != row.begin() && next != row.end() &&
            next->left - kept[-1].right > threshold::shortestLeaderEm * glyph->size) {
            next->gap = LineGlyph::leader;
            glyph = next;
        }
        for (const auto end = next == row.end() ? next : next + 1; glyph != end;) *kept++ = *glyph++;
    }
    row.erase(kept, row.end());
}

}  // namespace

void findGaps(LineGlyphs& row, WideGaps wideGaps) {
    takeOutBlanks(row);
    findLetterSpacing(row);
    row[0].gap = LineGlyph::none;
    float reached = row[0].right;
    for (std::size_t i = 1; i < row.size(); ++i) {
        const float spacing = std::min(row[i - 1].spacing, row[i].spacing);
        row[i].gap = gapBetween(row[i - 1], row[i], row[i].left - reached - spacing, wideGaps);
        reached = std::max(reached, row[i].right);
    }
    takeOutLeaders(row);
}

}  // namespace folioport::docxrenderer
