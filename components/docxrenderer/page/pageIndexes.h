#pragma once

#include "components/docxrenderer/page/BoxIndex.h"
#include "components/docxrenderer/page/DrawnPage.h"
#include "components/docxrenderer/text/glyphs/glyphGeometry.h"

namespace folioport::docxrenderer {

/// The wanted marks, by their numbers in the page.
template <class IsWanted>
BoxIndex indexOfMarks(const DrawnPage& page, IsWanted isWanted) {
    std::vector<BoxIndex::Entry> entries;
    for (std::uint32_t number = 0; number < page.marks.size(); ++number) {
        if (isWanted(page.marks[number])) entries.push_back({page.marks[number].box, number});
    }
    return BoxIndex(std::move(entries));
}

inline BoxIndex indexOfMarks(const DrawnPage& page) {
    return indexOfMarks(page, [](const Mark&) { return true; });
}

/// The wanted marks, by their order, which tells whether they lie under or over a glyph.
template <class IsWanted>
BoxIndex indexByOrder(const DrawnPage& page, IsWanted isWanted) {
    std::vector<BoxIndex::Entry> entries;
    for (const Mark& mark : page.marks) {
        if (isWanted(mark)) entries.push_back({mark.box, mark.order});
    }
    return BoxIndex(std::move(entries));
}

/// The boxes of all glyphs, by their numbers in the page.
inline BoxIndex indexOfGlyphs(const DrawnPage& page) {
    std::vector<BoxIndex::Entry> entries;
    entries.reserve(page.glyphs.size());
    for (const PageGlyph& glyph : page.glyphs)
        entries.push_back({boxOf(page, glyph), static_cast<std::uint32_t>(entries.size())});
    return BoxIndex(std::move(entries));
}

/// A box without its rim, for asking what truly reaches into it. Of a narrow one the middle stays.
inline graphics::Box innerOf(const graphics::Box& box, double rim) {
    const double across = std::min(rim, box.width / 2), down = std::min(rim, box.height / 2);
    return {box.x + across, box.y + down, box.width - 2 * across, box.height - 2 * down};
}

}  // namespace folioport::docxrenderer
