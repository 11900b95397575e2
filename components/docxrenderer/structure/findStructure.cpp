#include "components/docxrenderer/structure/findStructure.h"

#include <algorithm>
#include <limits>

#include "components/docxrenderer/page/BoxIndex.h"
#include "components/docxrenderer/structure/Figures.h"
#include "components/docxrenderer/structure/align.h"
#include "components/docxrenderer/structure/direction.h"
#include "components/docxrenderer/structure/findBands.h"
#include "components/docxrenderer/structure/findTextTables.h"
#include "components/docxrenderer/structure/linesOfTable.h"
#include "components/docxrenderer/structure/runningHeads.h"
#include "components/docxrenderer/text/findLines.h"
#include "components/docxrenderer/thresholds.h"

namespace folioport::docxrenderer {

namespace {

/// A band whose columns are still to be put in order.
struct BandOfRegions {
    BandPlace place;
    std::vector<Region> regions;  // from the left

    std::size_t columnAt(double x) const { return std::ranges::upper_bound(place.gutters, x) - place.gutters.begin(); }
};

void add(const Table& table, DrawnPart& part) {
    for (const Cell& cell : table.cells) {
        for (const std::uint32_t number : cell.glyphs) {
            part.first = std::min(part.first, number);
            part.last = std::max(part.last, number);
        }
        for (const Table& nested : cell.tables) add(nested, part);
    }
}

std::vector<Row> rowsOf(const DrawnPage& page, const Region& region) {
    const auto isTable = [](const Block& block) { return std::holds_alternative<TableBlock>(block.content); };
    const bool showsOrder = !wereDrawnFromTop(region.lines) || std::ranges::any_of(region.blocks, isTable);
    std::vector<Row> rows;
    for (const Line& line : region.lines)
        rows.push_back({line.box, &line, showsOrder ? drawnPartsOf(page, line) : std::vector<DrawnPart>()});
    for (const Block& block : region.blocks) {
        if (const auto* table = std::get_if<TableBlock>(&block.content); table && !block.floats) {
            DrawnPart whole{block.extent(), std::numeric_limits<std::uint32_t>::max()};
            add(*table->table, whole);
            rows.push_back({block.box, nullptr, {whole}});
            continue;
        }
        const auto* illustration = std::get_if<const Illustration*>(&block.content);
        if (!block.floats || (illustration && (*illustration)->role == Illustration::figure))
            rows.push_back({block.box});
    }
    return rows;
}

/// The bands of columns, and bands of one column for all before, between and after them.
std::vector<BandOfRegions> bandsOverPage(const std::vector<BandPlace>& places) {
    constexpr double endless = std::numeric_limits<double>::infinity();
    std::vector<BandOfRegions> bands;
    double top = -endless;
    const auto add = [&](const BandPlace& place) {
        top = place.end;
        if (place.top >= place.end) return;
        bands.push_back({place, std::vector<Region>(place.gutters.size() + 1)});
        for (std::size_t i = 0; i < place.isSidebar.size(); ++i) bands.back().regions[i].isSidebar = place.isSidebar[i];
    };
    for (const BandPlace& place : places) {
        add({top, place.top});
        add(place);
    }
    add({top, endless});
    return bands;
}

/// The least white between the sides of a table's cells and what they hold.
double cellMarginOf(const Table& table, const std::vector<Region>& regions) {
    double margin = threshold::widestCellMargin;
    for (std::size_t i = 0; i < regions.size(); ++i) {
        const graphics::Box& cell = table.cells[i].box;
        const Extent content = regions[i].extent().value_or(Extent{cell.centre().x, cell.centre().x});
        margin = std::min({margin, content.left - cell.x, cell.right() - content.right});
    }
    return std::max(margin, 0.0);
}

bool areMostlyRightToLeft(std::span<const Region> regions) {
    std::ptrdiff_t leaning = 0;
    for (const Region& region : regions)
        for (const Line& line : region.lines) leaning += line.rightToLeft ? 1 : -1;
    return leaning > 0;
}

/// In the flow a figure would find no room beside a floating table on it, and hide text.
void floatUnderOthers(std::vector<Block>& blocks) {
    std::vector<BoxIndex::Entry> entries;
    for (const Block& block : blocks)
        if (block.floats && !std::holds_alternative<const Illustration*>(block.content)) entries.push_back({block.box});
    const BoxIndex others(std::move(entries));
    for (Block& block : blocks)
        if (std::holds_alternative<const Illustration*>(block.content)) block.floats |= others.any(block.box);
}

/// It gives way to a table that ends in it: beside one that floats, nothing else would find room.
double bottomMarginOf(const DrawnPage& page, const std::vector<Table>& tables) {
    double margin = threshold::bottomMargin;
    for (const Table& table : tables) {
        const double below = page.height - threshold::roomAboveMargin - table.box().bottom();
        if (below >= 0) margin = std::min(margin, below);
    }
    return margin;
}

/// Whether no other block lies on these lines, so that they can become a table.
bool areFree(std::span<const Line> lines, const std::vector<Block>& blocks) {
    graphics::Box box = lines.front().box;
    for (const Line& line : lines) box = box.joined(line.box);
    return std::ranges::none_of(
        blocks, [&](const Block& block) { return !block.floats && !block.box.intersection(box).isEmpty(); });
}

class StructureFinder {
public:
    StructureFinder(const DrawnPage& page, const PageContent& content, Mode mode, Joints& joints)
        : page_(page),
          content_(content),
          mode_(mode),
          joints_(joints),
          figures_(content.illustrations),
          structure_{.bottomMargin = bottomMarginOf(page, content.tables)},
          lowest_(mode == Mode::pages ? page.height - structure_.bottomMargin - threshold::roomAboveMargin
                                      : std::numeric_limits<double>::infinity()) {}

    PageStructure find() && {
        Region region = regionOf(content_.glyphs, content_.tables);
        figures_.takeRest(page_, region);
        const Extent all = reachOf(region);
        structure_.heads = floatingText(page_, takeRunningHeads(region, page_.height), all);
        structure_.feet = floatingText(page_, takeRunningFeet(region, page_.height, lowest_), all);
        for (Block& block : region.blocks) block.floats |= block.box.bottom() > lowest_;
        floatUnderOthers(region.blocks);
        for (const Anchor& anchor : page_.anchors)
            region.blocks.push_back({.content = &anchor,
                                     .floats = true,
                                     .readAt = anchor.place - graphics::Point{0, threshold::anchorDepth}});

        structure_.reach = reachOf(region);
        std::vector<BandPlace> places = findBands(rowsOf(page_, region));
        if (mode_ == Mode::pages && !places.empty()) places = cutAtInnerBands(divide(region, places));
        for (BandOfRegions& band : divide(std::move(region), places))
            structure_.bands.push_back(bandOf(std::move(band), structure_.reach));
        for (const Band& band : structure_.bands) {
            for (const Column& column : band.columns) {
                structure_.reach = column.reachWithFlow().joined(structure_.reach);
                for (const Block& block : column.blocks)
                    if (const auto* paragraph = std::get_if<Paragraph>(&block.content)) joints_.learn(*paragraph);
            }
        }
        return std::move(structure_);
    }

private:
    /// Of the only column: to its longest line, and at least to the mirror of the margin where its lines start.
    /// Margins with notes are wider than others, so there only the lines tell.
    Extent reachOf(const Region& region) const {
        Extent reach = region.extentOfLines().value_or(region.extent().value_or(Extent{0, page_.width}));
        for (const Block& block : region.blocks)
            if (const auto* table = std::get_if<TableBlock>(&block.content))
                reach.left = std::min(reach.left, block.box.x + table->cellMargin);
        const auto isNoteBeside = [&](const Block& block) {
            return block.isInBox && (block.box.right() < reach.left || block.box.x > reach.right);
        };
        if (std::ranges::any_of(region.blocks, isNoteBeside)) return reach;
        const double mirror = page_.width - (isMostlyRightToLeft(region.lines) ? reach.right : reach.left);
        return reach.joined(Extent{mirror, mirror});
    }

    Region regionOf(const GlyphNumbers& glyphs, const std::vector<Table>& tables) {
        Region region;
        region.setText(page_, glyphs);
        for (const Line& line : region.lines) joints_.learn(line);
        for (const Table& table : tables) region.blocks.push_back(tableOf(table));
        return region;
    }

    /// `texts` tells of a table of texts side by side in which cells the lines show how wide they are.
    Block tableOf(const Table& table, const std::vector<bool>& texts = {}) {
        std::vector<Region> regions;
        for (const Cell& cell : table.cells)
            figures_.takeInside(cell.box, regions.emplace_back(regionOf(cell.glyphs, cell.tables)));
        TableBlock block{.table = &table,
                         .cellMargin = cellMarginOf(table, regions),
                         .rightToLeft = areMostlyRightToLeft(regions),
                         .holdsTexts = !texts.empty()};
        for (std::size_t i = 0; i < regions.size(); ++i) {
            const graphics::Box& cell = table.cells[i].box;
            Extent reach{cell.x + block.cellMargin, cell.right() - block.cellMargin};
            if (block.holdsTexts && texts[i]) reach = regions[i].extentOfLines().value_or(reach);
            block.cells.push_back(columnOf(page_, std::move(regions[i]), reach));
        }
        alignColumnsAtEnd(block);
        const graphics::Box box = table.box();
        return {.content = std::move(block), .box = box, .readAt = {box.centre().x, box.y}};
    }

    std::vector<BandOfRegions> divide(Region region, const std::vector<BandPlace>& places) const {
        std::vector<BandOfRegions> bands = bandsOverPage(places);
        const auto bandAt = [&](double y) -> BandOfRegions& {
            return *std::ranges::upper_bound(bands.begin(), bands.end() - 1, y, {},
                                             [](const BandOfRegions& band) { return band.place.end; });
        };
        for (Line& line : region.lines) bandAt(line.box.y).regions.front().lines.push_back(std::move(line));
        for (Block& block : region.blocks) {
            BandOfRegions& band = bandAt(block.readAt.y);
            band.regions[band.columnAt(block.readAt.x)].blocks.push_back(std::move(block));
        }
        for (BandOfRegions& band : bands)
            if (band.regions.size() > 1) divideLines(band);
        return bands;
    }

    /// Lines that run across the gutters are found anew in each column.
    void divideLines(BandOfRegions& band) const {
        std::vector<GlyphNumbers> glyphs(band.regions.size());
        for (const Line& line : band.regions.front().lines)
            for (const std::uint32_t number : line.glyphs)
                glyphs[band.columnAt(page_.glyphs[number].x)].push_back(number);
        for (std::size_t i = 0; i < glyphs.size(); ++i) band.regions[i].setText(page_, glyphs[i]);
    }

    /// A column may have columns of its own, as below a headline over two of three. Their lines are short, so only the
    /// order of drawing tells.
    std::vector<BandPlace> findInnerBands(const Region& column) const {
        std::vector<BandPlace> places = findBands(rowsOf(page_, column));
        std::erase_if(places, [](const BandPlace& place) { return !place.wereDrawn; });
        return places;
    }

    /// On pages that keep their look, the rules and grounds of these tables have become pictures.
    void takeTablesBesideText(Region& region, Extent reach) {
        if (mode_ == Mode::pages) return;
        for (const Table& table : content_.tablesBesideText) {
            const std::span<const Line> lines = linesOfTable(page_, table, region.lines, reach);
            if (lines.empty() || !areFree(lines, region.blocks)) continue;
            region.blocks.push_back(tableOf(table));
            const auto first = region.lines.begin() + (lines.data() - region.lines.data());
            region.lines.erase(first, first + lines.size());
        }
    }

    /// Makes blocks of the tables of texts side by side. On pages that keep their look the tabs of their lines do.
    void takeTextTables(Region& region, Extent reach) {
        if (mode_ == Mode::pages) return;
        std::vector<TextTable> tables = findTextTables(page_, region.lines, reach);
        if (tables.empty()) return;
        std::vector<bool> isTaken(region.lines.size());
        for (TextTable& found : tables) {
            if (!areFree(found.lines, region.blocks)) continue;
            const std::size_t first = found.lines.data() - region.lines.data();
            std::fill_n(isTaken.begin() + first, found.lines.size(), true);
            region.blocks.push_back(tableOf(structure_.textTables.emplace_back(std::move(found.table)), found.texts));
        }
        const Line* lines = region.lines.data();
        std::erase_if(region.lines, [&](const Line& line) { return isTaken[&line - lines]; });
    }

    /// A section of a document can't hold another: on pages that keep their look, a band is cut where one of its
    /// columns begins to be parted into texts, and where it ends to.
    std::vector<BandPlace> cutAtInnerBands(const std::vector<BandOfRegions>& bands) const {
        std::vector<BandPlace> places;
        for (const BandOfRegions& band : bands) {
            if (band.regions.size() == 1) continue;
            BandPlace rest = band.place;
            for (std::size_t column = 0; column < band.regions.size(); ++column) {
                for (const BandPlace& inner : findInnerBands(band.regions[column])) {
                    if (inner.top < rest.top || std::ranges::count(inner.isSidebar, true) > 0) continue;
                    BandPlace above = rest, part = rest;
                    above.end = part.top = inner.top;
                    part.end = rest.top = std::min(inner.end, rest.end);
                    part.gutters.insert(part.gutters.begin() + column, inner.gutters.begin(), inner.gutters.end());
                    part.isSidebar.insert(part.isSidebar.begin() + column, inner.gutters.size(), false);
                    places.insert(places.end(), {std::move(above), std::move(part)});
                }
            }
            places.push_back(std::move(rest));
        }
        return places;
    }

    /// A single column takes all of `reach`.
    Band bandOf(BandOfRegions source, Extent reach) {
        // Word processors disagree on which width belongs to the first column of a section that is read so.
        const bool hasWidths = mode_ == Mode::pages && std::ranges::any_of(source.regions, &Region::isSidebar);
        Band band{.rightToLeft = source.regions.size() > 1 && !hasWidths && areMostlyRightToLeft(source.regions)};
        if (band.rightToLeft) std::ranges::reverse(source.regions);
        // Short lines side by side, as in a letter head, are no columns of text.
        const bool holdsText = source.regions.size() > 1 && !std::ranges::all_of(source.regions, &Region::isSidebar);
        for (Region& region : source.regions) {
            const bool isAlone = source.regions.size() == 1;
            const Extent own = isAlone ? reach : region.extentOfLines().value_or(region.extent().value_or(reach));
            const std::vector<BandPlace> inner =
                isAlone || mode_ == Mode::pages ? std::vector<BandPlace>() : findInnerBands(region);
            if (inner.empty()) {
                if (holdsText) takeTablesBesideText(region, own);
                takeTextTables(region, own);
                band.columns.push_back(columnOf(page_, std::move(region), own));
            } else {
                for (BandOfRegions& part : divide(std::move(region), inner))
                    std::ranges::move(bandOf(std::move(part), own).columns, std::back_inserter(band.columns));
            }
        }
        return band;
    }

    const DrawnPage& page_;
    const PageContent& content_;
    Mode mode_;
    Joints& joints_;
    Figures figures_;
    PageStructure structure_;
    double lowest_;  // where the flow may end
};

}  // namespace

PageStructure findStructure(const DrawnPage& page, const PageContent& content, Mode mode, Joints& joints) {
    joints.beginPage();
    return StructureFinder(page, content, mode, joints).find();
}

}  // namespace folioport::docxrenderer
