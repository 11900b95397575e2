#include "components/docxrenderer/structure/findNotches.h"

#include <algorithm>
#include <cmath>

#include "components/docxrenderer/structure/direction.h"
#include "components/docxrenderer/thresholds.h"

namespace folioport::docxrenderer {

namespace {

/// Lines that were drawn one after the other, each close below the last.
using DrawnLines = std::vector<DrawnPart>;

bool goesOn(const DrawnLines& lines, const DrawnPart& part) {
    const DrawnPart& last = lines.back();
    const double pitch =
        lines.size() > 1 ? last.baseLine - lines[lines.size() - 2].baseLine : threshold::widestPitchEm * last.size;
    const double step = part.baseLine - last.baseLine;
    return step > last.size / 2 && step <= threshold::pitchTolerance * pitch && part.left < last.right &&
           part.right > last.left && isWithin(threshold::sizeShare * last.size, part.size, last.size);
}

/// Something may have been drawn between two lines of a text.
std::vector<DrawnLines> findBlocks(const std::vector<DrawnPart>& parts) {
    std::vector<DrawnLines> blocks;
    for (const DrawnPart& part : parts) {
        const auto near = std::span(blocks).last(std::min<std::size_t>(blocks.size(), 2));
        const auto block =
            std::find_if(near.rbegin(), near.rend(), [&](const DrawnLines& lines) { return goesOn(lines, part); });
        (block == near.rend() ? blocks.emplace_back() : *block).push_back(part);
    }
    return blocks;
}

graphics::Box boxOf(const DrawnLines& lines) {
    const DrawnPart &first = lines.front(), &last = lines.back();
    Extent extent = first;
    for (const DrawnPart& line : lines) extent = line.joined(extent);
    return graphics::Box::between({extent.left, first.baseLine - threshold::glyphAscentEm * first.size},
                                  {extent.right, last.baseLine + threshold::glyphDescentEm * last.size});
}

bool isLong(const DrawnPart& line) { return line.width() >= threshold::narrowestColumnEm * line.size; }

bool startAlike(std::span<const DrawnPart> lines) {
    return std::ranges::all_of(lines, [&](const DrawnPart& line) {
        return isWithin(threshold::sameStartEm * line.size, line.left, lines.front().left);
    });
}

bool hasWordsIn(const DrawnPart& line, Extent gap) {
    return std::ranges::any_of(line.line->words,
                               [&](const Extent& word) { return word.right > gap.left && word.left < gap.right; });
}

/// Whether the lines beside a box keep clear of it, and the next one below takes its room.
bool runsRound(const DrawnLines& text, const graphics::Box& box) {
    const auto first = std::ranges::lower_bound(text, box.y, {}, &DrawnPart::baseLine);
    if (first == text.end() || first->baseLine > box.bottom()) return false;
    const bool isOnLeft = first->left > box.x;
    const auto isBeside = [&](const DrawnPart& line) {
        return isOnLeft ? line.left > box.right() : line.right < box.x;
    };
    const auto below = std::find_if_not(first, text.end(), isBeside);
    if (first == below || below == text.end() || below->baseLine < box.bottom()) return false;

    const std::span beside(first, below);
    const bool hasIndent = first == text.begin() && beside.size() > 1;
    Extent extent = beside.front();
    for (const DrawnPart& line : beside) extent = line.joined(extent);
    const Extent gap = isOnLeft ? Extent{box.right(), extent.left} : Extent{extent.right, box.x};
    return startAlike(beside.subspan(hasIndent)) && std::ranges::any_of(beside, isLong) && hasWordsIn(*below, gap) &&
           (isOnLeft || isWithin(threshold::sameStartEm * below->size, beside.back().left, below->left));
}

}  // namespace

std::vector<graphics::Box> findNotches(const std::vector<DrawnPart>& parts) {
    const std::vector<DrawnLines> blocks = findBlocks(parts);
    std::vector<graphics::Box> boxes;
    for (std::size_t i = 0; i < blocks.size(); ++i) {
        const DrawnLines& lines = blocks[i];
        if (lines.size() < 2 || !startAlike(lines) || std::ranges::none_of(lines, isLong)) continue;
        const graphics::Box box = boxOf(lines);
        if ((i > 0 && runsRound(blocks[i - 1], box)) || (i + 1 < blocks.size() && runsRound(blocks[i + 1], box)))
            boxes.push_back(box);
    }
    return boxes;
}

}  // namespace folioport::docxrenderer
