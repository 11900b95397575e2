#pragma once

#include <algorithm>
#include <vector>

#include "components/docxrenderer/page/DrawnPage.h"

namespace folioport::docxrenderer {

/// The glyphs of a page by the places of their centres. So that no page takes for ever, it finds nothing any more once
/// it has looked at far more glyphs than any real page asks for.
class GlyphGrid {
public:
    explicit GlyphGrid(const DrawnPage& page);

    graphics::Point centreOf(std::uint32_t glyph) const { return centres_[glyph]; }

    /// Calls `visit` with the number of each glyph whose centre lies in the area.
    template <class Visit>
    void forEachIn(const graphics::Box& area, Visit&& visit) {
        if (!(area.width >= 0 && area.height >= 0)) return;
        const std::size_t left = cellAt(area.x, columns_), right = cellAt(area.right(), columns_);
        const std::size_t bottom = cellAt(area.bottom(), rows_);
        for (std::size_t row = cellAt(area.y, rows_); row <= bottom && looksLeft_ > 0; ++row) {
            const std::uint32_t start = starts_[row * columns_ + left], end = starts_[row * columns_ + right + 1];
            looksLeft_ -= end - start + 1;
            for (std::uint32_t i = start; i < end; ++i) {
                const auto [x, y] = centres_[glyphs_[i]];
                if (x >= area.x && x <= area.right() && y >= area.y && y <= area.bottom()) visit(glyphs_[i]);
            }
        }
    }

private:
    std::size_t cellAt(double place, std::size_t count) const {
        return place > 0 ? static_cast<std::size_t>(std::min<double>(place * cellsPerPoint_, count - 1)) : 0;
    }

    double cellsPerPoint_;
    std::size_t columns_, rows_;
    std::vector<graphics::Point> centres_;
    GlyphNumbers glyphs_;                // cell by cell
    std::vector<std::uint32_t> starts_;  // of each cell in glyphs_, and their end
    std::int64_t looksLeft_ = 100'000'000;
};

}  // namespace folioport::docxrenderer
