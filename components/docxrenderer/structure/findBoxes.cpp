#include "components/docxrenderer/structure/findBoxes.h"

#include <algorithm>
#include <limits>
#include <ranges>

#include "components/docxrenderer/structure/direction.h"
#include "components/docxrenderer/structure/findNotches.h"
#include "components/docxrenderer/structure/standsAside.h"
#include "components/docxrenderer/thresholds.h"

namespace folioport::docxrenderer {

namespace {

bool runsAcross(const Line& line, double x) {
    return std::ranges::any_of(line.segments, [&](const Segment& segment) {
        return segment.width() >= threshold::columnSegmentEm * line.size && segment.left + line.size < x &&
               segment.right - line.size > x;
    });
}

/// Below the box the text takes its room too: a column of boxes is found by its gutter.
bool standsInText(const graphics::Box& box, const std::vector<Line>& lines, int fewestLines) {
    const Extent sides{box.x, box.right()};
    const auto isInside = [&](const Extent& word) { return word.left >= sides.left && word.right <= sides.right; };
    const auto isOutside = [&](const Extent& word) { return word.right <= sides.left || word.left >= sides.right; };
    std::vector<Row> rows;
    int inside = 0;
    auto line = std::ranges::lower_bound(lines, box.y, {}, &Line::baseLine);
    for (; line != lines.end() && line->box.centre().y < box.bottom(); ++line) {
        const auto in = std::ranges::count_if(line->words, isInside);
        if (in + std::ranges::count_if(line->words, isOutside) < std::ssize(line->words)) return false;
        inside += in > 0;
        rows.push_back({line->box, &*line});
    }
    constexpr double farAway = std::numeric_limits<double>::infinity();
    const auto goesOnBelow = [&](double side) {
        return std::any_of(line, lines.end(), [&](const Line& below) { return runsAcross(below, side); });
    };
    return inside >= fewestLines && ((holdsProse(rows, {-farAway, sides.left}) && goesOnBelow(sides.left)) ||
                                     (holdsProse(rows, {sides.right, farAway}) && goesOnBelow(sides.right)));
}

/// With the lines close below that are no wider, as the caption of a picture. Nothing if it has none, or text on it.
std::optional<graphics::Box> withCaption(const graphics::Box& picture, const std::vector<Line>& lines) {
    if (std::min(picture.width, picture.height) < threshold::smallestDiagram) return {};
    const Extent sides{picture.x - threshold::ruleGap, picture.right() + threshold::ruleGap};
    const auto isInside = [&](const Extent& word) { return word.left >= sides.left && word.right <= sides.right; };
    double bottom = picture.bottom();
    for (auto line = std::ranges::lower_bound(lines, picture.y, {}, &Line::baseLine);
         line != lines.end() && line->box.y - bottom < line->size; ++line) {
        if (std::ranges::none_of(line->words, isInside)) continue;
        if (line->box.centre().y < picture.bottom()) return {};
        bottom = line->box.bottom();
    }
    if (bottom == picture.bottom()) return {};
    return graphics::Box::between({sides.left, picture.y}, {sides.right, bottom});
}

/// The four sides of a frame are drawn one after the other.
std::optional<graphics::Box> frameOf(std::span<const Mark> sides) {
    graphics::Box box = sides.front().box;
    for (const Mark& side : sides) box = box.joined(side.box);
    const auto isSide = [&](const Mark& mark) {
        return mark.use == Mark::art && mark.isRule() &&
               (mark.kind == Mark::levelRule ? isWithin(threshold::ruleGap, mark.box.width, box.width)
                                             : isWithin(threshold::ruleGap, mark.box.height, box.height));
    };
    if (std::ranges::count(sides, Mark::levelRule, &Mark::kind) != 2 || !std::ranges::all_of(sides, isSide)) return {};
    return box;
}

/// Grounds, frames and pictures, the largest first.
std::vector<graphics::Box> findCandidates(std::span<const Mark> marks) {
    constexpr std::size_t sidesOfFrame = 4;
    std::vector<graphics::Box> boxes;
    for (std::size_t i = 0; i < marks.size(); ++i) {
        if ((marks[i].kind == Mark::rectangle || marks[i].isPicture) && marks[i].use == Mark::art)
            boxes.push_back(marks[i].box);
        if (i + sidesOfFrame > marks.size()) continue;
        if (const auto frame = frameOf(marks.subspan(i, sidesOfFrame))) boxes.push_back(*frame);
    }
    std::erase_if(boxes, [](const graphics::Box& box) { return box.height < threshold::smallestBox; });
    std::ranges::stable_sort(boxes, std::greater(), &graphics::Box::area);
    return boxes;
}

/// What was drawn after its text stands below it, and is no wider.
bool isPartOfColumn(const graphics::Box& box, std::span<const DrawnPart> parts) {
    const auto isInside = [&](const DrawnPart& part) {
        return box.contains(graphics::Point{part.centre(), part.baseLine});
    };
    const auto next = std::ranges::find_if(parts | std::views::reverse, isInside).base();
    return next != parts.begin() && next != parts.end() && next->baseLine > box.bottom() &&
           next->left >= box.x - threshold::ruleGap && next->right <= box.right() + threshold::ruleGap;
}

}  // namespace

std::vector<graphics::Box> findBoxes(const DrawnPage& page, const std::vector<Line>& lines) {
    const std::vector<DrawnPart> parts = drawnPartsOf(page, lines);
    std::vector<graphics::Box> boxes;
    const auto isFree = [&](const graphics::Box& box) {
        return std::ranges::none_of(boxes,
                                    [&](const graphics::Box& other) { return !other.intersection(box).isEmpty(); });
    };
    for (const graphics::Box& candidate : findCandidates(page.marks) | std::views::take(threshold::mostBoxes)) {
        const std::optional<graphics::Box> captioned = withCaption(candidate, lines);
        const graphics::Box& box = captioned ? *captioned : candidate;
        if (isFree(box) && standsInText(box, lines, captioned ? 1 : 2) && !isPartOfColumn(box, parts))
            boxes.push_back(box);
    }
    for (const graphics::Box& box : findNotches(page, parts) | std::views::take(threshold::mostBoxes)) {
        if (isFree(box)) boxes.push_back(box);
    }
    std::ranges::sort(boxes, {}, [](const graphics::Box& box) { return std::pair(box.y, box.x); });
    return boxes;
}

}  // namespace folioport::docxrenderer
