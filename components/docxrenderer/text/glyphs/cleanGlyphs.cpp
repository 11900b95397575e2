#include "components/docxrenderer/text/glyphs/cleanGlyphs.h"

#include "components/docxrenderer/page/pageIndexes.h"
#include "components/docxrenderer/text/characterKinds.h"
#include "components/docxrenderer/text/glyphs/GlyphGrid.h"
#include "components/docxrenderer/text/glyphs/LookNumbers.h"
#include "components/docxrenderer/text/glyphs/glyphGeometry.h"
#include "components/docxrenderer/text/glyphs/joinAccents.h"
#include "components/docxrenderer/thresholds.h"

// A glyph that is to go first loses its text, so that all others keep their numbers until the end.

namespace folioport::docxrenderer {
namespace {

void dropOutsidePage(DrawnPage& page) {
    for (PageGlyph& glyph : page.glyphs) {
        if (glyph.x > 0 && glyph.x < page.width && glyph.y > 0 && glyph.y < page.height) continue;
        const graphics::Box core = coreOf(glyph, page.looks[glyph.look]);
        if (core.right() <= 0 || core.bottom() <= 0 || core.x >= page.width || core.y >= page.height)
            glyph.textLength = 0;
    }
}

// A glyph under a whole heap of rectangles counts as hidden, so that it needn't be compared with all of them.
void dropBlankedOut(DrawnPage& page) {
    const BoxIndex rectangles = indexByOrder(
        page, [&](const Mark& mark) { return mark.hidesBox && !mark.isPicture && mark.order > page.glyphs[0].order; });
    if (rectangles.isEmpty()) return;
    for (PageGlyph& glyph : page.glyphs) {
        const graphics::Box core = coreOf(glyph, page.looks[glyph.look]);
        int layers = 0;
        const auto hides = [&](const BoxIndex::Entry& rectangle) {
            return rectangle.box.contains(core) || ++layers > threshold::mostLayersOverGlyph;
        };
        if (rectangles.any({core.centre().x, core.centre().y}, BoxIndex::after(glyph.order), hides))
            glyph.textLength = 0;
    }
}

// The later glyph lies on top and stays, unless only the earlier one is seen.
void mergeDouble(DrawnPage& page, LookNumbers& looks, PageGlyph& earlier, PageGlyph& later) {
    const Look &under = page.looks[earlier.look], &over = page.looks[later.look];
    if (under.sight == Look::seen && over.sight != Look::seen) {
        later.textLength = 0;
        return;
    }
    earlier.textLength = 0;
    const bool isShifted = std::hypot(later.x - earlier.x, later.y - earlier.y) > threshold::boldShiftEm * over.size;
    if (over.bold || under.sight != Look::seen || under.color != over.color || !(isShifted || under.bold)) return;
    Look bold = over;
    bold.bold = true;
    later.look = looks.numberOf(page.looks, bold);
}

void mergeDoubles(DrawnPage& page, GlyphGrid& grid) {
    LookNumbers looks;
    for (std::uint32_t number = 0; number < page.glyphs.size(); ++number) {
        PageGlyph& glyph = page.glyphs[number];
        // Two narrow letters in a row are no double.
        const double reach =
            std::min<double>(threshold::doubleGlyphEm * page.looks[glyph.look].size, glyph.advance / 2);
        const graphics::Point centre = grid.centreOf(number);
        grid.forEachIn({centre.x - reach, centre.y - reach, 2 * reach, 2 * reach}, [&](std::uint32_t other) {
            if (other < number && glyph.textLength > 0 && page.textOf(page.glyphs[other]) == page.textOf(glyph))
                mergeDouble(page, looks, page.glyphs[other], glyph);
        });
    }
}

}  // namespace

void cleanGlyphs(DrawnPage& page) {
    if (page.glyphs.empty()) return;
    GlyphGrid grid(page);
    dropOutsidePage(page);
    dropBlankedOut(page);
    mergeDoubles(page, grid);
    joinAccents(page, grid);
    std::erase_if(page.glyphs, [](const PageGlyph& glyph) { return glyph.textLength == 0; });

    ReadingDirection direction;
    for (const PageGlyph& glyph : page.glyphs) direction.add(kindOf(page.textOf(glyph)));
    page.rightToLeft = direction.isRightToLeft();
}

}  // namespace folioport::docxrenderer
