#include "components/docxrenderer/structure/Row.h"

#include <algorithm>
#include <iterator>

#include "components/docxrenderer/thresholds.h"

namespace folioport::docxrenderer {

std::vector<DrawnPart> drawnPartsOf(const DrawnPage& page, const Line& line) {
    GlyphNumbers numbers = line.glyphs;
    if (!std::ranges::is_sorted(numbers)) std::ranges::sort(numbers);
    std::vector<DrawnPart> parts;
    std::uint32_t last = 0;
    for (const std::uint32_t number : numbers) {
        const PageGlyph& glyph = page.glyphs[number];
        const bool goesOn = number == std::exchange(last, number) + 1;
        if (page.textOf(glyph) == " ") continue;
        const Extent extent{glyph.x, glyph.x + glyph.advance};
        if (parts.empty() || !goesOn) {
            parts.push_back({extent, number, number, glyph.y, page.looks[glyph.look].size, &line});
        } else {
            DrawnPart& part = parts.back();
            static_cast<Extent&>(part) = extent.joined(part);
            part.last = number;
        }
    }
    return parts;
}

std::vector<DrawnPart> drawnPartsOf(const DrawnPage& page, const std::vector<Line>& lines) {
    std::vector<DrawnPart> parts;
    if (wereDrawnFromTop(lines)) return parts;
    for (const Line& line : lines) {
        std::ranges::copy(drawnPartsOf(page, line), std::back_inserter(parts));
        if (parts.size() > threshold::mostDrawnParts) return {};
    }
    if (!std::ranges::is_sorted(parts, {}, &DrawnPart::first)) std::ranges::sort(parts, {}, &DrawnPart::first);
    return parts;
}

bool wereDrawnFromTop(const std::vector<Line>& lines) {
    std::uint32_t next = 0;
    return std::ranges::all_of(lines, [&](const Line& line) {
        const auto [first, last] = std::ranges::minmax(line.glyphs);
        return first >= std::exchange(next, last);
    });
}

bool isMostlyRightToLeft(Rows rows) {
    const auto isReadSo = [](const Row& row) { return row.line && row.line->rightToLeft; };
    return 2 * std::ranges::count_if(rows, isReadSo) > std::ssize(rows);
}

}  // namespace folioport::docxrenderer
