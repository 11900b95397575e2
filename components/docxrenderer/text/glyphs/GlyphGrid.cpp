#include "components/docxrenderer/text/glyphs/GlyphGrid.h"

#include <numeric>

#include "components/docxrenderer/text/glyphs/glyphGeometry.h"

namespace folioport::docxrenderer {

GlyphGrid::GlyphGrid(const DrawnPage& page) : glyphs_(page.glyphs.size()) {
    // About two cells for each glyph.
    const double side = std::ceil(std::sqrt(2.0 * page.glyphs.size()));
    cellsPerPoint_ = side / std::max({page.width, page.height, 1.0});
    columns_ = cellAt(page.width, side + 1) + 1;
    rows_ = cellAt(page.height, side + 1) + 1;
    const auto cellOf = [&](graphics::Point place) {
        return cellAt(place.y, rows_) * columns_ + cellAt(place.x, columns_);
    };

    starts_.resize(columns_ * rows_ + 1);
    centres_.reserve(page.glyphs.size());
    for (const PageGlyph& glyph : page.glyphs) ++starts_[cellOf(centres_.emplace_back(boxOf(page, glyph).centre()))];
    std::partial_sum(starts_.begin(), starts_.end(), starts_.begin());
    for (std::uint32_t glyph = centres_.size(); glyph-- > 0;) glyphs_[--starts_[cellOf(centres_[glyph])]] = glyph;
}

}  // namespace folioport::docxrenderer
