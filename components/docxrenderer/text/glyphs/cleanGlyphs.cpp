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
    // A letter in two colours is drawn twice, each time with another part cut off.
    later.cutBefore = std::min(earlier.cutBefore, later.cutBefore);
    later.cutBehind = std::min(earlier.cutBehind, later.cutBehind);
    const bool isShifted = std::hypot(later.x - earlier.x, later.y - earlier.y) > threshold::boldShiftEm * over.size;
    if (over.bold || under.sight != Look::seen || under.color != over.color || !(isShifted || under.bold)) return;
    Look bold = over;
    bold.bold = true;
    later.look = looks.numberOf(page.looks, bold);
}

/// How many letters from two glyphs on are the same and equally far apart.
std::uint32_t repeatedLetters(const DrawnPage& page, std::uint32_t earlier, std::uint32_t later) {
    const auto shift = [&](std::uint32_t letter) {
        const PageGlyph &one = page.glyphs[earlier + letter], &other = page.glyphs[later + letter];
        return std::pair(other.x - one.x, other.y - one.y);
    };
    const double noise = threshold::boldShiftEm * page.looks[page.glyphs[later].look].size;
    const auto [x, y] = shift(0);
    std::uint32_t count = 1;
    for (; count < later - earlier && later + count < page.glyphs.size(); ++count) {
        const auto [nextX, nextY] = shift(count);
        if (page.textOf(page.glyphs[earlier + count]) != page.textOf(page.glyphs[later + count]) ||
            std::abs(nextX - x) > noise || std::abs(nextY - y) > noise)
            break;
    }
    return count;
}

/// A letter that is seen under the same one of a stamp is no double.
bool areAlike(const DrawnPage& page, const PageGlyph& one, const PageGlyph& other) {
    if (page.textOf(one) != page.textOf(other)) return false;
    const Look &look = page.looks[one.look], &otherLook = page.looks[other.look];
    const auto [smaller, larger] = std::minmax(look.size, otherLook.size);
    return smaller > threshold::largestScriptShare * larger || look.sight != otherLook.sight;
}

void mergeDoubles(DrawnPage& page, GlyphGrid& grid) {
    LookNumbers looks;
    for (std::uint32_t number = 0; number < page.glyphs.size(); ++number) {
        PageGlyph& glyph = page.glyphs[number];
        const double em = page.looks[glyph.look].size;
        // Two narrow letters in a row are no double.
        const double reach = std::min<double>(threshold::doubleGlyphEm * em, glyph.advance / 2);
        const double wordReach = threshold::doubleWordEm * em;
        const graphics::Point centre = grid.centreOf(number);
        const graphics::Box around{centre.x - wordReach, centre.y - wordReach, 2 * wordReach, 2 * wordReach};
        grid.forEachIn(around, [&](std::uint32_t other) {
            PageGlyph& earlier = page.glyphs[other];
            if (other >= number || glyph.textLength == 0 || !areAlike(page, earlier, glyph)) return;
            const graphics::Point place = grid.centreOf(other);
            if (std::abs(place.x - centre.x) <= reach && std::abs(place.y - centre.y) <= reach) {
                mergeDouble(page, looks, earlier, glyph);
                return;
            }
            // A caption that is drawn twice, as by a page and by its button, or a word with its shadow.
            if (page.looks[glyph.look].sight != Look::seen) return;
            const std::uint32_t letters = repeatedLetters(page, other, number);
            if (letters < threshold::leastRepeatedLetters) return;
            for (std::uint32_t i = 0; i < letters; ++i) page.glyphs[other + i].textLength = 0;
        });
    }
}

void cutGlyphs(DrawnPage& page) {
    for (PageGlyph& glyph : page.glyphs) {
        if (page.looks[glyph.look].angle != 0) continue;
        glyph.x += glyph.cutBefore * glyph.advance;
        glyph.advance *= 1 - glyph.cutBefore - glyph.cutBehind;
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
    cutGlyphs(page);

    ReadingDirection direction;
    for (const PageGlyph& glyph : page.glyphs) direction.add(kindOf(page.textOf(glyph)));
    page.rightToLeft = direction.isRightToLeft();
}

}  // namespace folioport::docxrenderer
