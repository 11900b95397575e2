#include "components/docxrenderer/structure/Row.h"

#include <algorithm>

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

}  // namespace folioport::docxrenderer
