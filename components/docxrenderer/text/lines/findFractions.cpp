#include "components/docxrenderer/text/lines/findFractions.h"

#include "components/docxrenderer/thresholds.h"

namespace folioport::docxrenderer {
namespace {

bool areClose(const LineGlyphs& upper, const LineGlyphs& lower) {
    return lower[0].baseLine - upper[0].baseLine <= threshold::fractionRiseEm * std::max(upper[0].size, lower[0].size);
}

void findBetween(const LineGlyphs& above, LineGlyphs& row, const LineGlyphs& below) {
    auto numerator = above.begin(), denominator = below.begin();
    float reached = row[0].left;
    for (LineGlyph& glyph : row) {
        if (glyph.isBlank()) continue;
        const auto standsBefore = [&](auto& next, auto end) {
            while (next != end && (next->isBlank() || next->left < reached)) ++next;
            return next != end && next->right <= glyph.left;
        };
        if (standsBefore(numerator, above.end()) && standsBefore(denominator, below.end()))
            glyph.gap = LineGlyph::fraction;
        reached = std::max(reached, glyph.right);
    }
}

}  // namespace

void findFractions(std::vector<LineGlyphs>& rows) {
    for (std::size_t i = 1; i + 1 < rows.size(); ++i) {
        if (areClose(rows[i - 1], rows[i]) && areClose(rows[i], rows[i + 1]))
            findBetween(rows[i - 1], rows[i], rows[i + 1]);
    }
}

}  // namespace folioport::docxrenderer
