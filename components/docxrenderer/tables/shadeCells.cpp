#include "components/docxrenderer/tables/shadeCells.h"

#include <algorithm>
#include <bit>
#include <map>

#include "components/docxrenderer/page/pageIndexes.h"
#include "components/docxrenderer/thresholds.h"

namespace folioport::docxrenderer {
namespace {

/// A cell may be filled by several rectangles of one colour: one for each line of its text, and more for its margins.
class CellShader {
public:
    CellShader(Table& table, const CellFinder& finder)
        : table_(table), finder_(finder), shadedAt_(table.cells.size()) {}

    void add(const Mark& rectangle) {
        for (const std::size_t number : cellsUnder(rectangle)) {
            Cell& cell = table_.cells[number];
            const graphics::Box inside = innerOf(cell.box, 1);
            double& filled = filledAreas_[{number, std::bit_cast<std::uint32_t>(*rectangle.color)}];
            filled += rectangle.box.intersection(inside).area();
            if (filled < threshold::shadedShare * inside.area() || cell.shading == rectangle.color) continue;
            cell.shading = rectangle.color;
            shadedAt_[number] = rectangle.hidesBox ? rectangle.order : 0;
        }
    }

    bool accountsFor(const Mark& mark) const {
        return std::ranges::all_of(cellsUnder(mark), [&](std::size_t number) {
            const bool isPlain = mark.kind == Mark::rectangle || mark.isRule();
            return mark.order < shadedAt_[number] || (isPlain && table_.cells[number].shading == mark.color);
        });
    }

private:
    std::vector<std::size_t> cellsUnder(const Mark& mark) const {
        return finder_.cellsIn(innerOf(mark.box, threshold::ruleGap));
    }

    Table& table_;
    const CellFinder& finder_;
    std::vector<std::uint32_t> shadedAt_;  // the order before which nothing shows in each cell
    std::map<std::pair<std::size_t, std::uint32_t>, double> filledAreas_;  // by cell and colour
};

/// What lies all around the table is its background, or its frame.
bool crossesLines(const Mark& mark, const Table& table, const CellFinder& finder) {
    if (mark.isRule() || mark.kind == Mark::glyph) return false;
    const graphics::Box inner = innerOf(mark.box, threshold::sameGridLine);
    return inner.touches(table.box()) && !mark.box.grown(threshold::sameGridLine).contains(table.box()) &&
           !table.cells[finder.cellAt(inner.centre())].box.contains(inner);
}

/// Unlike a chart.
bool isFull(const Table& table) {
    const auto hasText = [](const Cell& cell) { return !cell.glyphs.empty(); };
    return table.rowLines.size() > 2 &&
           std::ranges::count_if(table.cells, hasText) >= threshold::filledShare * table.cells.size();
}

/// A stamp or signature is drawn when the page is done, but for its own text. The bars of a diagram are rectangles, and
/// its points are smaller.
bool isStamp(const Mark& mark, const DrawnPage& page) {
    const std::size_t own = std::min(page.glyphs.size(), threshold::mostStampText);
    return mark.kind == Mark::shape && std::max(mark.box.width, mark.box.height) >= threshold::smallestDiagram &&
           mark.order > page.glyphs[page.glyphs.size() - own].order;
}

}  // namespace

std::optional<std::vector<std::uint32_t>> shadeCells(Table& table, const CellFinder& finder, const DrawnPage& page,
                                                     std::span<const std::uint32_t> marks) {
    constexpr double mostLayers = 20;  // no table has more, and each costs a walk over the cells
    const graphics::Box outline = table.box().grown(threshold::sameGridLine);
    double areaLeft = mostLayers * outline.area();
    CellShader shader(table, finder);
    for (const std::uint32_t number : marks) {
        const Mark& mark = page.marks[number];
        if (mark.use != Mark::art || !outline.contains(mark.box)) continue;
        if ((areaLeft -= mark.box.area()) < 0) return std::nullopt;
        if (mark.kind == Mark::rectangle) shader.add(mark);
    }

    std::vector<std::uint32_t> accountedFor;
    double areaForStamps = isFull(table) ? threshold::largestStampShare * outline.area() : 0;
    for (const std::uint32_t number : marks) {
        const Mark& mark = page.marks[number];
        if (mark.use != Mark::art) continue;
        if (outline.contains(mark.box) && shader.accountsFor(mark)) {
            accountedFor.push_back(number);
        } else if (crossesLines(mark, table, finder)) {
            if (!isStamp(mark, page) || (areaForStamps -= mark.box.area()) < 0) return std::nullopt;
        }
    }
    return accountedFor;
}

}  // namespace folioport::docxrenderer
