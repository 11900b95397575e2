#include "components/docxrenderer/art/makeSlantedTextArt.h"

#include <array>

#include "components/docxrenderer/text/glyphs/glyphGeometry.h"
#include "components/docxrenderer/thresholds.h"

namespace folioport::docxrenderer {

void makeSlantedTextArt(DrawnPage& page) {
    const auto isSlanted = [](const Look& look) {
        const auto isNear = [&](double angle) { return std::abs(look.angle - angle) <= threshold::levelDegrees; };
        return look.sight == Look::seen && std::ranges::none_of(std::array{0, 90, 270, 360}, isNear);
    };
    if (std::ranges::none_of(page.looks, isSlanted)) return;

    const auto isArt = [&](const PageGlyph& glyph) { return isSlanted(page.looks[glyph.look]); };
    for (const PageGlyph& glyph : page.glyphs) {
        if (!isArt(glyph)) continue;
        const double overhang = threshold::inkOverhangEm * page.looks[glyph.look].size;
        const graphics::Box box = boxOf(page, glyph).grown(overhang).intersection(page.box());
        if (!box.isEmpty()) page.marks.push_back({.box = box, .order = glyph.order, .kind = Mark::glyph});
    }
    std::erase_if(page.glyphs, isArt);
    std::ranges::stable_sort(page.marks, {}, &Mark::order);
}

}  // namespace folioport::docxrenderer
