#include "components/docxrenderer/text/lines/takeVerticalGlyphs.h"

#include <algorithm>
#include <span>

#include "components/docxrenderer/thresholds.h"

namespace folioport::docxrenderer {
namespace {

float middleOf(const LineGlyph& glyph) { return (glyph.left + glyph.right) / 2; }

bool followsBelow(const LineGlyph& glyph, const LineGlyph& next) {
    const float step = (next.baseLine - glyph.baseLine) / glyph.size;
    return step >= threshold::shortestVerticalStepEm && step <= threshold::longestVerticalStepEm &&
           std::abs(middleOf(next) - middleOf(glyph)) <= threshold::verticalDriftEm * glyph.size;
}

bool followsBeside(const LineGlyph& glyph, const LineGlyph& next) {
    return std::abs(next.baseLine - glyph.baseLine) <= threshold::sameBaseLineEm * glyph.size &&
           std::abs(next.left - glyph.right) <= threshold::blankEm * glyph.size;
}

// The end of the glyphs that go downwards from `start`. The ends of level lines are no part of them.
std::size_t endOfColumn(const LineGlyphs& glyphs, std::size_t start) {
    std::size_t end = start + 1;
    if (start > 0 && followsBeside(glyphs[start - 1], glyphs[start])) return end;
    while (end < glyphs.size() && followsBelow(glyphs[end - 1], glyphs[end])) {
        if (end + 1 < glyphs.size() && followsBeside(glyphs[end], glyphs[end + 1])) break;
        ++end;
    }
    return end;
}

LineGlyph measuredDownwards(LineGlyph glyph) {
    const float middle = middleOf(glyph);
    glyph.left = glyph.baseLine - threshold::glyphAscentEm * glyph.size;
    glyph.right = glyph.left + glyph.size;
    glyph.baseLine = -middle + (threshold::glyphAscentEm - threshold::glyphDescentEm) / 2 * glyph.size;
    return glyph;
}

}  // namespace

LineGlyphs takeVerticalGlyphs(LineGlyphs& upright) {
    LineGlyphs vertical, level;
    if (std::ranges::none_of(upright, &LineGlyph::isEastAsian)) return vertical;
    for (std::size_t start = 0, end = 0; start < upright.size(); start = end) {
        end = endOfColumn(upright, start);
        const auto column = std::span(upright).subspan(start, end - start);
        const std::size_t eastAsian = std::ranges::count_if(column, &LineGlyph::isEastAsian);
        if (eastAsian > 1 && 2 * eastAsian >= column.size()) {
            std::ranges::transform(column, std::back_inserter(vertical), measuredDownwards);
        } else {
            level.insert(level.end(), column.begin(), column.end());
        }
    }
    upright = std::move(level);
    return vertical;
}

}  // namespace folioport::docxrenderer
