#include "components/docxrenderer/art/makeSlantedTextArt.h"

#include "components/docxrenderer/text/glyphs/glyphGeometry.h"
#include "components/docxrenderer/thresholds.h"

namespace folioport::docxrenderer {

void makeSlantedTextArt(DrawnPage& page) {
    const auto isSlanted = [](const Look& look) {
        return look.sight == Look::seen && std::abs(std::remainder(look.angle, 90)) > threshold::levelDegrees;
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
