#include "components/docxrenderer/structure/Figures.h"

#include <algorithm>
#include <ranges>
#include <utility>

#include "components/docxrenderer/structure/findBoxes.h"
#include "components/docxrenderer/text/findLines.h"
#include "components/docxrenderer/text/glyphs/glyphGeometry.h"
#include "components/docxrenderer/thresholds.h"

namespace folioport::docxrenderer {

namespace {

bool liesOn(const graphics::Box& figure, const Line& line, const Segment& segment) {
    const double middle = line.box.centre().y;
    return middle > figure.y && middle < figure.bottom() &&
           std::min(segment.right, figure.right()) - std::max(segment.left, figure.x) > segment.width() / 2;
}

/// The glyphs of the segments that lie mostly on a figure, unless they label another.
GlyphNumbers takeLabels(const DrawnPage& page, const std::vector<Line>& lines, const graphics::Box& figure,
                        std::vector<bool>& isLabel) {
    GlyphNumbers labels;
    const auto first = std::ranges::lower_bound(lines, figure.y, {}, &Line::baseLine);
    for (auto line = first; line != lines.end() && line->box.y < figure.bottom(); ++line) {
        std::vector<Extent> places;
        for (const Segment& segment : line->segments)
            if (liesOn(figure, *line, segment)) places.push_back(segment);
        if (places.empty()) continue;
        std::ranges::sort(places, {}, &Extent::left);
        for (const std::uint32_t number : line->glyphs) {
            const double middle = page.glyphs[number].x + page.glyphs[number].advance / 2;
            const auto place = std::ranges::lower_bound(places, middle, {}, &Extent::right);
            if (place == places.end() || middle < place->left || isLabel[number]) continue;
            isLabel[number] = true;
            labels.push_back(number);
        }
    }
    return labels;
}

GlyphNumbers glyphsWithoutLabels(const std::vector<Line>& lines, const std::vector<bool>& isLabel) {
    GlyphNumbers glyphs;
    for (const Line& line : lines)
        std::ranges::copy_if(line.glyphs, std::back_inserter(glyphs),
                             [&](std::uint32_t number) { return !isLabel[number]; });
    return glyphs;
}

}  // namespace

Figures::Figures(const std::vector<Illustration>& illustrations) : all_(illustrations) {
    for (const Illustration& illustration : all_) rest_.emplace(illustration.box.y, &illustration);
}

void Figures::takeInside(const graphics::Box& cell, Region& region) {
    const double tolerance = threshold::samePlace;
    for (auto next = rest_.lower_bound(cell.y - tolerance); next != rest_.end() && next->first < cell.bottom();) {
        const Illustration& illustration = *next->second;
        const graphics::Box& box = illustration.box;
        if (illustration.role == Illustration::figure && box.x >= cell.x - tolerance &&
            box.right() <= cell.right() + tolerance && box.bottom() <= cell.bottom() + tolerance) {
            region.blocks.push_back(blockOf(illustration));
            next = rest_.erase(next);
        } else {
            ++next;
        }
    }
}

void Figures::takeBoxes(const DrawnPage& page, Region& region) {
    const std::vector<graphics::Box> boxes = findBoxes(page, region.lines);
    if (boxes.empty()) return;
    const auto boxAt = [&](graphics::Point place) {
        return std::ranges::find_if(boxes, [&](const graphics::Box& box) { return box.contains(place); }) -
               boxes.begin();
    };
    std::vector<GlyphNumbers> glyphs(boxes.size() + 1);  // those of the region last
    for (const Line& line : region.lines)
        for (const std::uint32_t number : line.glyphs)
            glyphs[boxAt(boxOf(page, page.glyphs[number]).centre())].push_back(number);
    std::vector<Region> insides(boxes.size() + 1);
    for (Block& block : std::exchange(region.blocks, {}))
        insides[boxAt(block.box.centre())].blocks.push_back(std::move(block));
    region.lines = findLines(page, glyphs.back());
    region.blocks = std::move(insides.back().blocks);

    for (std::size_t i = 0; i < boxes.size(); ++i) {
        insides[i].setText(page, glyphs[i]);
        takeInside(boxes[i], insides[i]);
        for (Block& block : columnOf(page, std::move(insides[i]), {boxes[i].x, boxes[i].right()}).blocks) {
            block.floats = block.isInBox = true;
            block.readAt = {boxes[i].centre().x, boxes[i].y};
            region.blocks.push_back(std::move(block));
        }
    }
}

void Figures::takeRest(const DrawnPage& page, Region& region) {
    takeBoxes(page, region);
    std::vector<bool> isLabel(page.glyphs.size());
    bool hasLabels = false;
    for (const auto& [top, illustration] : std::exchange(rest_, {})) {
        Block& figure = region.blocks.emplace_back(blockOf(*illustration));
        if (illustration->role != Illustration::figure) continue;
        const GlyphNumbers labels = takeLabels(page, region.lines, illustration->box, isLabel);
        if (labels.empty()) continue;
        hasLabels = figure.floats = true;
        const graphics::Point place = figure.readAt;
        for (Block& label : floatingText(page, findLines(page, labels), {figure.box.x, figure.box.right()}))
            region.blocks.emplace_back(std::move(label)).readAt = place;
    }
    if (hasLabels) region.lines = findLines(page, glyphsWithoutLabels(region.lines, isLabel));
}

Block Figures::blockOf(const Illustration& illustration) const {
    // In the line it would hide what is drawn over it.
    const auto later =
        std::span(&illustration + 1, all_.data() + all_.size()) | std::views::take(threshold::mostPicturesOver);
    const bool liesUnder = std::ranges::any_of(
        later, [&](const Illustration& other) { return !other.box.intersection(illustration.box).isEmpty(); });
    return {.content = &illustration,
            .box = illustration.box,
            .floats = illustration.role != Illustration::figure || liesUnder,
            .readAt = {illustration.box.centre().x, illustration.box.y}};
}

}  // namespace folioport::docxrenderer
