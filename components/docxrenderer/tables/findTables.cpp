#include "components/docxrenderer/tables/findTables.h"

#include <numeric>
#include <set>

#include "components/docxrenderer/page/pageIndexes.h"
#include "components/docxrenderer/tables/cutIntoCells.h"
#include "components/docxrenderer/tables/fillCells.h"
#include "components/docxrenderer/tables/findOpenGrids.h"
#include "components/docxrenderer/tables/partRows.h"
#include "components/docxrenderer/tables/shadeCells.h"
#include "components/docxrenderer/thresholds.h"

namespace folioport::docxrenderer {
namespace {

unsigned depthOf(const Table& table) {
    unsigned deepest = 0;
    for (const Cell& cell : table.cells) {
        for (const Table& nested : cell.tables) deepest = std::max(deepest, depthOf(nested));
    }
    return deepest + 1;
}

void sortFromTop(std::vector<Table>& tables) {
    std::ranges::sort(tables, {}, [](const Table& table) { return std::pair(table.box().y, table.box().x); });
}

/// Is given the grids of a page, the inner ones first.
class TableFinder {
public:
    explicit TableFinder(DrawnPage& page) : page_(page), drawn_(findDrawnRows(page)), isInTable_(page.glyphs.size()) {}

    void consider(const Grid& grid) {
        GridLines level(grid, true), upright(grid, false);
        if (level.gapCount() < 1 || upright.gapCount() < 2 || upright.gapCount() > threshold::mostTableColumns) return;
        std::vector<const Rule*> borders = level.findBorders(page_, grid, upright);
        std::ranges::copy(upright.findBorders(page_, grid, level), std::back_inserter(borders));
        Table table = cutIntoCells(level, upright);
        if (!glyphs_) glyphs_ = indexOfGlyphs(page_);
        if (table.columnLines.size() < 3 || !fill(table, glyphs_->touching(table.box()))) return;
        for (const Rule* rule : borders) take(page_, *rule);
        partRows(table, page_, drawn_);
        tables_.push_back(std::move(table));
    }

    /// What the grids have left over may still be tables, with few rules or none.
    void considerOpen(std::span<const Rule> rules) {
        for (OpenGrid& grid : findOpenGrids(page_, drawn_, rules, isInTable_)) {
            std::vector<std::uint32_t> glyphs(grid.lastGlyph - grid.firstGlyph + 1);
            std::iota(glyphs.begin(), glyphs.end(), grid.firstGlyph);
            if (hasOtherText(grid)) {
                if (findShading(grid.table, CellFinder(grid.table), glyphs) && !isLegend(grid.table))
                    besideText_.push_back(std::move(grid.table));
                continue;
            }
            if (!fill(grid.table, glyphs)) continue;
            for (const Rule* rule : grid.rules) take(page_, *rule);
            tables_.push_back(std::move(grid.table));
        }
    }

    FoundTables result() {
        sortFromTop(tables_);
        FoundTables found{std::move(tables_)};
        found.otherGlyphs.reserve(isInTable_.size());
        for (std::uint32_t glyph = 0; glyph < isInTable_.size(); ++glyph) {
            if (!isInTable_[glyph]) found.otherGlyphs.push_back(glyph);
        }
        found.besideText = std::move(besideText_);
        return found;
    }

private:
    /// In it, as the answers of a form, or beside it: then the table may stand in a column of the page.
    bool hasOtherText(const OpenGrid& grid) const {
        const graphics::Box box = innerOf(grid.table.box(), threshold::sameGridLine);
        return std::ranges::any_of(drawn_.words, [&](const DrawnWords& words) {
            const double y = words.box.centre().y;
            return (words.last < grid.firstGlyph || words.first > grid.lastGlyph) && box.y < y && y < box.bottom();
        });
    }

    /// Of a chart: a small sign stands before each entry.
    bool isLegend(const Table& table) const {
        const auto isSign = [&](const BoxIndex::Entry& entry) {
            const Mark::Kind kind = page_.marks[entry.number].kind;
            return (kind == Mark::rectangle || kind == Mark::shape) &&
                   std::max(entry.box.width, entry.box.height) <= threshold::largestSign;
        };
        return std::ranges::all_of(table.cells, [&](const Cell& cell) {
            if (!hasText(cell)) return true;
            const graphics::Box first = boxOf(page_, page_.glyphs[cell.glyphs.front()]);
            const double reach = threshold::widestBlankEm * first.height;
            return marks_->any({first.x - reach, first.centre().y, reach, 0}, BoxIndex::all, isSign);
        });
    }

    /// From the glyphs that may be in it. False when it turns out to be no table; then it has taken nothing.
    bool fill(Table& table, std::span<const std::uint32_t> glyphs) {
        const CellFinder finder(table);
        const auto shading = findShading(table, finder, glyphs);
        if (!shading || !nestEarlierTables(table, finder)) return false;

        for (const std::uint32_t mark : *shading) page_.marks[mark].use = Mark::taken;
        for (Cell& cell : table.cells) {
            std::erase_if(cell.glyphs, [&](std::uint32_t glyph) { return isInTable_[glyph]; });
            for (const std::uint32_t glyph : cell.glyphs) isInTable_[glyph] = true;
        }
        return true;
    }

    /// Fills the cells, and answers the marks that their shading stands for. Nothing when it turns out to be no table.
    std::optional<std::vector<std::uint32_t>> findShading(Table& table, const CellFinder& finder,
                                                          std::span<const std::uint32_t> glyphs) {
        fillCells(table, finder, page_, glyphs);
        releaseWatermarks(table);
        if (std::ranges::count_if(table.cells, [&](const Cell& cell) { return hasText(cell); }) < 2) return {};
        if (std::ranges::any_of(table.cells, [&](const Cell& cell) { return cutsText(cell); })) return {};
        if (liesOnText(table)) return {};
        if (!marks_) marks_ = indexOfMarks(page_);
        return shadeCells(table, finder, page_, marks_->touching(table.box()));
    }

    /// Text that is much larger than most and runs across the side of a cell only lies over the table.
    void releaseWatermarks(Table& table) const {
        std::vector<double> sizes;
        for (const Cell& cell : table.cells) {
            for (const std::uint32_t glyph : cell.glyphs) sizes.push_back(page_.looks[page_.glyphs[glyph].look].size);
        }
        if (sizes.empty()) return;
        const auto median = sizes.begin() + sizes.size() / 2;
        std::ranges::nth_element(sizes, median);

        std::set<std::uint32_t> looks;
        for (const Cell& cell : table.cells) {
            for (const std::uint32_t number : cell.glyphs) {
                const PageGlyph& glyph = page_.glyphs[number];
                if (page_.looks[glyph.look].size < threshold::watermarkRatio * *median) continue;
                const graphics::Box box = boxOf(page_, glyph);
                if (box.x < cell.box.x || box.right() > cell.box.right()) looks.insert(glyph.look);
            }
        }
        for (Cell& cell : table.cells)
            std::erase_if(cell.glyphs, [&](std::uint32_t glyph) { return looks.contains(page_.glyphs[glyph].look); });
    }

    bool hasText(const Cell& cell) const {
        return std::ranges::any_of(cell.glyphs,
                                   [&](std::uint32_t glyph) { return page_.textOf(page_.glyphs[glyph]) != " "; });
    }

    /// Whether its upright lines run through many letters, as those of a grid that shows the layout.
    bool liesOnText(const Table& table) const {
        std::size_t cut = 0, all = 0;
        for (const Cell& cell : table.cells) {
            all += cell.glyphs.size();
            cut += std::ranges::count_if(cell.glyphs, [&](std::uint32_t number) {
                const graphics::Box box = boxOf(page_, page_.glyphs[number]);
                const auto isCutAt = [&](double side) { return std::abs(side - box.centre().x) < box.width / 4; };
                return isCutAt(cell.box.x) || isCutAt(cell.box.right());
            });
        }
        return cut > table.cells.size() && cut > threshold::cutLettersShare * all;
    }

    /// The boxes of a form that merely touch leave cells with open sides, right through the text between them.
    bool cutsText(const Cell& cell) const {
        return std::ranges::any_of(cell.glyphs, [&](std::uint32_t number) {
            const PageGlyph& glyph = page_.glyphs[number];
            const graphics::Box whole = boxOf(page_, glyph);
            const graphics::Box ink = innerOf(whole, std::min(whole.width, whole.height) / 4);
            const auto isOpen = [](const Border& border) { return border.hasGaps; };
            const auto isCutAt = [](double side, double from, double to) { return from < side && side < to; };
            return page_.textOf(glyph) != " " &&
                   ((isOpen(cell.left) && isCutAt(cell.box.x, ink.x, ink.right())) ||
                    (isOpen(cell.right) && isCutAt(cell.box.right(), ink.x, ink.right())) ||
                    (isOpen(cell.top) && isCutAt(cell.box.y, ink.y, ink.bottom())) ||
                    (isOpen(cell.bottom) && isCutAt(cell.box.bottom(), ink.y, ink.bottom())));
        });
    }

    /// False when one of them overlaps the table without fitting into a cell.
    bool nestEarlierTables(Table& table, const CellFinder& finder) {
        const auto inner = [](const Table& other) { return innerOf(other.box(), threshold::sameGridLine); };
        const auto cellOf = [&](const Table& other) -> Cell& {
            return table.cells[finder.cellAt(other.box().centre())];
        };
        const auto nested =
            std::ranges::partition(tables_, [&](const Table& other) { return !inner(other).touches(table.box()); });
        const bool allFit = std::ranges::all_of(nested, [&](const Table& other) {
            return cellOf(other).box.contains(inner(other)) && depthOf(other) < threshold::deepestTable;
        });
        if (!allFit) return false;
        for (Table& other : nested) cellOf(other).tables.push_back(std::move(other));
        tables_.erase(nested.begin(), nested.end());
        for (Cell& cell : table.cells) sortFromTop(cell.tables);
        return true;
    }

    DrawnPage& page_;
    const DrawnRows drawn_;
    std::optional<BoxIndex> glyphs_, marks_;  // most pages need none
    std::vector<bool> isInTable_;             // of each glyph
    std::vector<Table> tables_, besideText_;
};

}  // namespace

FoundTables findTables(DrawnPage& page) {
    const std::vector<Rule> rules = findRules(page);
    TableFinder finder(page);
    for (const Grid& grid : findGrids(rules)) finder.consider(grid);
    finder.considerOpen(rules);
    return finder.result();
}

}  // namespace folioport::docxrenderer
