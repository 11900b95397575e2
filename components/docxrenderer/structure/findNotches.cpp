#include "components/docxrenderer/structure/findNotches.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <optional>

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
    return step > last.size / 2 && step <= threshold::pitchTolerance * pitch && part.touches(last) &&
           isWithin(threshold::sizeShare * last.size, part.size, last.size);
}

struct Margin {
    Extent note;  // one that stands there
    Extent room;  // up to the text
};

/// A line and the note beside it may have been drawn in one go. They are parted where the pen went back, and behind a
/// gap where the next line begins too, or a note in the margin.
void addLines(const DrawnPage& page, const DrawnPart& part, std::uint32_t next, const std::vector<Margin>& margins,
              std::vector<DrawnPart>& lines) {
    const bool rightToLeft = part.line->rightToLeft;
    const double gap = threshold::stretchGapEm * part.size;
    const auto placeOf = [&](std::uint32_t number) {
        return Extent{page.glyphs[number].x, page.glyphs[number].x + page.glyphs[number].advance};
    };
    DrawnPart line = part;
    static_cast<Extent&>(line) = placeOf(part.first);
    for (std::uint32_t number = part.first; number <= part.last; ++number) {
        const PageGlyph& glyph = page.glyphs[number];
        if (page.textOf(glyph) == " ") continue;
        const Extent place = placeOf(number), read = asRead(place, rightToLeft), before = asRead(line, rightToLeft);
        const auto beginsLike = [&](Extent other) {
            return isWithin(threshold::samePlace, read.left, asRead(other, rightToLeft).left);
        };
        if (read.right < before.left - gap ||
            (read.left > before.right + gap &&
             (beginsLike(placeOf(next)) || std::ranges::any_of(margins, beginsLike, &Margin::note)))) {
            lines.push_back(line);
            line = {place, number, number, glyph.y, page.looks[glyph.look].size, part.line};
        }
        static_cast<Extent&>(line) = place.joined(line);
        line.last = number;
    }
    lines.push_back(line);
}

std::vector<DrawnPart> linesOf(const DrawnPage& page, const std::vector<DrawnPart>& parts,
                               const std::vector<Margin>& margins) {
    std::vector<DrawnPart> lines;
    for (std::size_t i = 0; i < parts.size(); ++i)
        addLines(page, parts[i], parts[std::min(i + 1, parts.size() - 1)].first, margins, lines);
    return lines;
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

Extent extentOf(std::span<const DrawnPart> lines) {
    Extent extent = lines.front();
    for (const DrawnPart& line : lines) extent = line.joined(extent);
    return extent;
}

graphics::Box boxOf(const DrawnLines& lines) {
    const DrawnPart &first = lines.front(), &last = lines.back();
    const Extent extent = extentOf(lines);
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
    return std::ranges::any_of(line.line->words, [&](const Extent& word) { return word.touches(gap); });
}

/// The lines beside a box and those below it that leave its room free. Nothing if the text doesn't keep clear of it.
std::span<const DrawnPart> linesBeside(const DrawnLines& text, const graphics::Box& box) {
    const auto first = std::ranges::lower_bound(text, box.y, {}, &DrawnPart::baseLine);
    if (first == text.end() || first->baseLine > box.bottom()) return {};
    const bool isOnLeft = first->left > box.x;
    const auto below = std::find_if_not(first, text.end(), [&](const DrawnPart& line) {
        return isOnLeft ? line.left > box.right() : line.right < box.x;
    });
    if (below != text.end() && below->baseLine < box.bottom()) return {};
    return {first, below};
}

/// Whether the lines beside a box keep clear of it, and the next one below takes its room.
bool runsRound(const DrawnLines& text, const graphics::Box& box) {
    const std::span beside = linesBeside(text, box);
    if (beside.empty() || &beside.back() == &text.back()) return false;
    const DrawnPart& below = *(&beside.back() + 1);
    const Extent extent = extentOf(beside);
    const bool isOnLeft = extent.left > box.x, hasIndent = &beside.front() == &text.front() && beside.size() > 1;
    const Extent gap = isOnLeft ? Extent{box.right(), extent.left} : Extent{extent.right, box.x};
    return startAlike(beside.subspan(hasIndent)) && std::ranges::any_of(beside, isLong) && hasWordsIn(below, gap) &&
           (isOnLeft || isWithin(threshold::sameStartEm * below.size, beside.back().left, below.left));
}

/// The margin of a note that was drawn between two lines of the text beside it, as no cell or column is.
std::optional<Margin> marginOf(const DrawnLines& text, const DrawnLines& note) {
    const graphics::Box box = boxOf(note);
    const std::span beside = linesBeside(text, box);
    const auto next = std::ranges::lower_bound(beside, note.front().first, {}, &DrawnPart::first);
    if (next == beside.begin() || next == beside.end() || next->first < note.back().first ||
        next->baseLine > box.bottom() || std::ranges::none_of(beside, isLong))
        return {};
    constexpr double farAway = std::numeric_limits<double>::infinity();
    const Extent extent = extentOf(beside);
    return Margin{{box.x, box.right()},
                  extent.left > box.x ? Extent{-farAway, extent.left} : Extent{extent.right, farAway}};
}

std::vector<Margin> findMargins(const std::vector<DrawnLines>& blocks) {
    std::vector<Margin> margins;
    for (std::size_t i = 1; i < blocks.size(); ++i) {
        if (blocks[i].size() < 2) continue;
        if (const auto margin = marginOf(blocks[i - 1], blocks[i])) margins.push_back(*margin);
    }
    return margins;
}

/// Notes in one margin begin or end alike, also those that were drawn before or after their paragraph.
bool liesIn(const Margin& margin, const DrawnLines& lines) {
    const Extent extent = extentOf(lines);
    const double tolerance = threshold::sameStartEm * lines.front().size;
    return extent.left > margin.room.left && extent.right < margin.room.right &&
           (isWithin(tolerance, extent.left, margin.note.left) || isWithin(tolerance, extent.right, margin.note.right));
}

}  // namespace

std::vector<graphics::Box> findNotches(const DrawnPage& page, const std::vector<DrawnPart>& parts) {
    const std::vector<Margin> margins = findMargins(findBlocks(linesOf(page, parts, {})));
    const std::vector<DrawnLines> blocks = findBlocks(margins.empty() ? parts : linesOf(page, parts, margins));
    std::vector<graphics::Box> boxes;
    for (std::size_t i = 0; i < blocks.size(); ++i) {
        const DrawnLines& lines = blocks[i];
        const graphics::Box box = boxOf(lines);
        if (std::ranges::any_of(margins, [&](const Margin& margin) { return liesIn(margin, lines); })) {
            // It is read before a paragraph that begins beside it.
            const double top = std::min(box.y, lines.front().line->box.y);
            boxes.push_back(graphics::Box::between({box.x, top}, {box.right(), box.bottom()}));
        } else if (lines.size() > 1 && startAlike(lines) && std::ranges::any_of(lines, isLong) &&
                   ((i > 0 && runsRound(blocks[i - 1], box)) ||
                    (i + 1 < blocks.size() && runsRound(blocks[i + 1], box)))) {
            boxes.push_back(box);
        }
    }
    return boxes;
}

}  // namespace folioport::docxrenderer
