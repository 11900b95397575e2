/*
 * Finds pictures that lie over text, or that go with invisible text as on a scanned page, and
 * makes covers of them. The covered glyphs are found first and given a look of their own; then the
 * pictures responsible are grouped by nearness, and each group becomes one cover. The page is
 * changed on the way: glyphs change their looks, and marks inside a cover become taken.
 */
#include "components/docxrenderer/art/findCovers.h"

#include "components/docxrenderer/art/groupNearby.h"
#include "components/docxrenderer/page/pageIndexes.h"
#include "components/docxrenderer/text/glyphs/LookNumbers.h"
#include "components/docxrenderer/thresholds.h"

namespace folioport::docxrenderer {
namespace {

using Entries = std::vector<BoxIndex::Entry>;

graphics::Box centreOf(const DrawnPage& page, const PageGlyph& glyph) {
    const graphics::Point centre = boxOf(page, glyph).centre();
    // A box without size, so that only what lies over the very centre touches it.
    return {centre.x, centre.y};
}

/// The glyphs that pictures cover, and where those lie that are no blanks, by their order.
struct CoveredText {
    GlyphNumbers glyphs;
    Entries invisible;
    Entries hidden;
};

CoveredText findCoveredText(const DrawnPage& page) {
    const BoxIndex pictures = indexByOrder(page, [](const Mark& mark) { return mark.isPicture; });
    const BoxIndex opaque = indexByOrder(page, [](const Mark& mark) { return mark.isPicture && mark.hidesBox; });
    CoveredText text;
    for (std::uint32_t number = 0; number < page.glyphs.size(); ++number) {
        const PageGlyph& glyph = page.glyphs[number];
        const bool isInvisible = page.looks[glyph.look].sight == Look::invisible;
        // The ink of a full stop, which may be a picture of its own, doesn't reach the centre of its box.
        const graphics::Box place = isInvisible ? boxOf(page, glyph) : centreOf(page, glyph);
        if (page.textOf(glyph) == " ") continue;
        // Invisible text counts with any picture at its place, drawn before or after it. Other
        // text must be hidden by an opaque picture drawn later: a glyph of order 7 is covered by a
        // picture of order 9, but not by one of order 5.
        if (isInvisible ? !pictures.any(place) : !opaque.any(place, BoxIndex::after(glyph.order))) continue;
        text.glyphs.push_back(number);
        (isInvisible ? text.invisible : text.hidden).push_back({place, glyph.order});
    }
    return text;
}

void giveCoveredLooks(DrawnPage& page, const GlyphNumbers& glyphs) {
    LookNumbers numbers;
    for (const std::uint32_t glyph : glyphs) {
        // A copy, since the old look may still serve glyphs that aren't covered. With the colour
        // cleared, looks that differed only in colour become one.
        Look look = page.looks[page.glyphs[glyph].look];
        look.color = {};
        look.sight = Look::covered;
        page.glyphs[glyph].look = numbers.numberOf(page.looks, look);
    }
}

Entries coveringPictures(const DrawnPage& page, CoveredText text) {
    const BoxIndex invisible(std::move(text.invisible)), hidden(std::move(text.hidden));
    Entries pictures;
    for (std::uint32_t number = 0; number < page.marks.size(); ++number) {
        const Mark& mark = page.marks[number];
        if (!mark.isPicture) continue;
        // The same test from the side of the pictures. The text entries carry the glyphs' order,
        // which is compared with the mark's, while the result carries mark numbers.
        if (invisible.any(mark.box) || (mark.hidesBox && hidden.any(mark.box, BoxIndex::before(mark.order))))
            pictures.push_back({mark.box, number});
    }
    return pictures;
}

Illustration coverOver(const graphics::Box& box, DrawnPage& page, const BoxIndex& marks) {
    // The box is shrunk for the search, so that neighbours which barely reach into it aren't
    // painted with the cover.
    Illustration cover{
        .box = box, .role = Illustration::cover, .marks = marks.touching(innerOf(box, threshold::artOverPicture))};
    for (const std::uint32_t number : cover.marks) {
        Mark& mark = page.marks[number];
        // Only marks that lie inside are used up; one that reaches further shows on the cover but
        // stays available to the rest of the page.
        if (box.grown(threshold::artOverPicture).contains(mark.box)) mark.use = Mark::taken;
    }
    const Mark* top = cover.marks.empty() ? nullptr : &page.marks[cover.marks.back()];
    // If the last mark is an opaque picture that fills the box but for a small gap, nothing
    // beneath it can be seen, and the cover is that picture alone. The marks beneath remain taken,
    // so they don't turn up elsewhere.
    cover.isPiece = !(top && top->isPicture && top->hidesBox && top->box.grown(threshold::stripGap).contains(box));
    if (!cover.isPiece) cover.marks = {cover.marks.back()};
    return cover;
}

}  // namespace

std::vector<Illustration> findCovers(DrawnPage& page) {
    if (page.pictures.empty()) return {};
    CoveredText text = findCoveredText(page);
    if (text.glyphs.empty()) return {};
    // Must come before the text is moved into coveringPictures below.
    giveCoveredLooks(page, text.glyphs);

    const Entries pictures = coveringPictures(page, std::move(text));
    std::vector<Group> groups = groupNearby(pictures, threshold::pieceGap);
    // Too many separate covers are replaced by a single one around all the pictures.
    if (groups.size() > threshold::mostPieces) groups = {groupAll(pictures)};
    const BoxIndex marks = indexOfMarks(page);
    std::vector<Illustration> covers;
    for (const Group& group : groups) covers.push_back(coverOver(group.box, page, marks));
    return covers;
}

}  // namespace folioport::docxrenderer
