#include "components/docxrenderer/tables/fillCells.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <map>
#include <optional>

#include "components/docxrenderer/text/characterKinds.h"
#include "components/docxrenderer/text/glyphs/glyphGeometry.h"
#include "components/docxrenderer/thresholds.h"

namespace folioport::docxrenderer {
namespace {

class CellFiller {
public:
    CellFiller(Table& table, const CellFinder& finder, const DrawnPage& page)
        : table_(table), box_(table.box()), finder_(finder), page_(page) {}

    void fill(std::span<const std::uint32_t> glyphs) {
        constexpr std::uint32_t longestWord = 100;
        std::uint32_t end = 0;
        for (const std::uint32_t glyph : glyphs) {
            if (glyph < end) continue;
            std::uint32_t begin = glyph;
            while (begin > end && glyph - begin < longestWord && isOneWord(begin - 1)) --begin;
            for (end = glyph + 1; end < page_.glyphs.size() && end - glyph < longestWord && isOneWord(end - 1);) ++end;
            addWord(begin, end);
        }
    }

private:
    using CellNumber = std::optional<std::size_t>;  // none outside the table

    graphics::Point centreOf(std::uint32_t glyph) const { return boxOf(page_, page_.glyphs[glyph]).centre(); }
    CellNumber cellAt(graphics::Point place) const {
        return box_.contains(place) ? CellNumber(finder_.cellAt(place)) : std::nullopt;
    }

    bool isOfWord(const PageGlyph& glyph) const {
        const CharacterKind kind = kindOf(page_.textOf(glyph));
        return kind != CharacterKind::blank && kind < CharacterKind::hangul;
    }

    /// Or a line to write on.
    bool isLeader(const PageGlyph& glyph, const PageGlyph& next) const {
        return page_.textOf(glyph) == page_.textOf(next) && kindOf(page_.textOf(glyph)) < CharacterKind::digit;
    }

    /// The glyph and the next one. Where a line of the table runs between two runs, or through a gap, they are of two
    /// cells.
    bool isOneWord(std::uint32_t number) const {
        const PageGlyph &glyph = page_.glyphs[number], &next = page_.glyphs[number + 1];
        if (!isOfWord(glyph) || !isOfWord(next) || isLeader(glyph, next)) return false;
        const double size = page_.looks[glyph.look].size, noise = size * threshold::letterJointEm;
        const graphics::Point centre = centreOf(number), way = centreOf(number + 1) - centre;
        const double distance = std::hypot(way.x, way.y);
        const double end = glyph.advance / 2, begin = distance - next.advance / 2;
        const bool isOneRun = glyph.order == next.order;
        if (std::abs(begin - end) >= (isOneRun ? size * threshold::blankEm : noise)) return false;
        if (distance == 0 || (isOneRun && begin - end < noise)) return true;
        const auto cellAfter = [&](double length) { return cellAt(centre + way * (length / distance)); };
        return cellAfter(end - noise) == cellAfter(begin + noise);
    }

    void addWord(std::uint32_t begin, std::uint32_t end) {
        cells_.clear();
        for (std::uint32_t glyph = begin; glyph < end; ++glyph) cells_.push_back(cellAt(centreOf(glyph)));
        if (std::ranges::adjacent_find(cells_, std::not_equal_to()) != cells_.end()) {
            std::map<CellNumber, double> widths;
            double width = 0;
            for (std::uint32_t glyph = begin; glyph < end; ++glyph) {
                widths[cells_[glyph - begin]] += page_.glyphs[glyph].advance;
                width += page_.glyphs[glyph].advance;
            }
            for (const auto& [cell, share] : widths) {
                if (2 * share > width) std::ranges::fill(cells_, cell ? cell : CellNumber(cells_.front()));
            }
        }
        for (std::uint32_t glyph = begin; glyph < end; ++glyph) {
            if (const CellNumber cell = cells_[glyph - begin]) table_.cells[*cell].glyphs.push_back(glyph);
        }
    }

    Table& table_;
    const graphics::Box box_;
    const CellFinder& finder_;
    const DrawnPage& page_;
    std::vector<CellNumber> cells_;  // of the letters of a word
};

}  // namespace

void fillCells(Table& table, const CellFinder& finder, const DrawnPage& page, std::span<const std::uint32_t> glyphs) {
    CellFiller(table, finder, page).fill(glyphs);
}

}  // namespace folioport::docxrenderer
