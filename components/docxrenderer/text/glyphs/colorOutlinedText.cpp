#include "components/docxrenderer/text/glyphs/colorOutlinedText.h"

#include "components/docxrenderer/page/pageIndexes.h"
#include "components/docxrenderer/text/glyphs/LookNumbers.h"

namespace folioport::docxrenderer {

void colorOutlinedText(DrawnPage& page) {
    if (std::ranges::none_of(page.looks, [](const Look& look) { return look.outline.has_value(); })) return;
    const BoxIndex marks = indexByOrder(page, [](const Mark& mark) { return mark.use != Mark::paper; });
    LookNumbers looks;
    for (PageGlyph& glyph : page.glyphs) {
        if (!page.looks[glyph.look].outline) continue;
        const graphics::Point centre = boxOf(page, glyph).centre();
        if (marks.any({centre.x, centre.y}, BoxIndex::before(glyph.order))) continue;
        Look look = page.looks[glyph.look];
        look.color = *std::exchange(look.outline, std::nullopt);
        glyph.look = looks.numberOf(page.looks, look);
    }
}

}  // namespace folioport::docxrenderer
