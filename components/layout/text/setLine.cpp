#include "components/layout/text/setLine.h"

#include <algorithm>

#include "components/layout/text/fillStretch.h"
#include "components/layout/text/lineBoxes.h"

namespace folioport::layout {
namespace {

using Alignment = ParagraphStyle::Alignment;

/// How far the label of a list item stands before the place where its line begins.
Length labelOverhang(const ShapedParagraph& text) {
    const TabStop::Kind alignment = text.paragraph().labelAlignment;
    if (alignment == TabStop::Kind::start) return 0;
    Length width = 0;
    for (std::size_t i = 0; i < text.size() && text.spanOf(i).inLabel; ++i)
        width += text[i].isVisible() ? text[i].advance : 0;
    return alignment == TabStop::Kind::centre ? width / 2 : width;
}

/// Indents leave room for one character.
Stretch betweenIndents(const ShapedParagraph& text, bool isFirstLine, Length width) {
    const ParagraphStyle& style = text.style();
    const Length character = std::min(text.paragraph().mark->size, width);
    const Length start = style.startIndent + (isFirstLine ? style.firstIndent - labelOverhang(text) : 0);
    const Length end = width - style.endIndent;
    const Length left = std::min(start, std::max(end, width) - character);
    return {left, std::max(end, left + character)};
}

/// Behind a float the first line keeps its own indent.
void fillFreeStretches(LinePlan& line, const Stretch& whole, const LineSpace& space, const Settings& settings) {
    const ParagraphStyle& style = line.text.style();
    for (std::size_t i = 0; i < space.free.size(); ++i) {
        if (line.endingBreak || (!line.segments.empty() && line.end() == line.text.size())) return;
        const Stretch& free = space.free[style.rightToLeft ? space.free.size() - 1 - i : i];
        const auto [left, right] =
            style.rightToLeft ? Stretch{space.width - free.right, space.width - free.left} : free;
        const Length indent = line.end() == 0 ? std::max<Length>(style.firstIndent, 0) : 0;
        const Stretch room{left == 0 ? whole.left : std::max(whole.left, left + indent),
                           right == space.width ? whole.right : std::min(whole.right, right)};
        const bool narrowed = room.left != whole.left || room.right != whole.right;
        if (room.right > room.left) fillStretch(line, room, narrowed, space, settings);
    }
}

Line::Ending endingOf(const LinePlan& line) {
    if (!line.endingBreak) return line.end() == line.text.size() ? Line::Ending::paragraph : Line::Ending::wrapped;
    if (line.endingBreak->kind == Break::Kind::line) return Line::Ending::lineBreak;
    return line.endingBreak->kind == Break::Kind::page ? Line::Ending::pageBreak : Line::Ending::columnBreak;
}

/// A page break at the paragraph's end keeps the mark on the old page, and with it what has no width.
bool takeRestAfterPageBreak(LinePlan& line) {
    std::size_t end = line.end();
    while (end < line.text.size() && line.text[end].kind == Cluster::Kind::mark) ++end;
    if (end < line.text.size()) return false;
    line.places.resize(end - line.first, LinePlan::Place{line.places.back().x});
    line.segments.back().end = end;
    return true;
}

/// Adds the amount to the widths of those clusters from `first` on that `widens` picks; false without any.
template <class Widens>
bool spread(LinePlan& line, const LinePlan::Segment& segment, std::size_t first, Length amount, Widens widens) {
    Length gaps = 0;
    for (std::size_t i = first; i < segment.visibleEnd; ++i) gaps += widens(i);
    if (gaps == 0) return false;
    Length shift = 0;
    for (std::size_t i = first; i < segment.end; ++i) {
        line[i].x += shift;
        if (i >= segment.visibleEnd || !widens(i)) continue;
        const Length share = (amount - shift) / gaps--;
        line[i].width += share;
        shift += share;
    }
    return true;
}

/// Only what stands behind the last tab.
void justify(LinePlan& line, const LinePlan::Segment& segment, Length free, bool allGaps) {
    const ShapedParagraph& text = line.text;
    std::size_t first = segment.visibleEnd;
    while (first > segment.first && text[first - 1].kind != Cluster::Kind::tab) --first;
    const auto isBlank = [&](std::size_t i) { return text[i].kind == Cluster::Kind::blank && !text.spanOf(i).inLabel; };
    const auto isGap = [&](std::size_t i) {
        return i + 1 < segment.visibleEnd && line[i].width > 0 && text[i].kind != Cluster::Kind::scriptSpace;
    };
    if (!allGaps && spread(line, segment, first, free, isBlank)) return;
    if (free > 0 && (allGaps || hasEastAsianLetters(text.textOf(first, segment.visibleEnd))))
        spread(line, segment, first, free, isGap);
}

/// Moves the clusters of each stretch as the paragraph's alignment says.
void alignLine(LinePlan& line) {
    for (const LinePlan::Segment& segment : line.segments) {
        if (segment.end == segment.first) continue;
        const bool isEmpty = segment.visibleEnd == segment.first;
        const std::size_t last = isEmpty ? segment.first : segment.visibleEnd - 1;
        const Length free =
            segment.right - line[last].x - (isEmpty || segment.endsInHangingSign ? 0 : line[last].width);
        const Alignment alignment = line.text.spanOf(last).display.value_or(line.text.style().alignment);

        if (alignment == Alignment::justified || alignment == Alignment::distributed) {
            const bool endsInLineBreak = line.endingBreak && line.endingBreak->kind == Break::Kind::line;
            const bool allGaps = alignment == Alignment::distributed;
            if (segment.full || endsInLineBreak || allGaps || free < 0) justify(line, segment, free, allGaps);
        } else if (alignment != Alignment::start && free > 0) {
            for (std::size_t i = segment.first; i < segment.end; ++i)
                line[i].x += alignment == Alignment::centre ? free / 2 : free;
        }
    }
}

/// Mirrors the clusters inside the room that they take together.
void mirrorClusters(LinePlan& line, std::size_t first, std::size_t end) {
    Length left = unbounded, right = -unbounded;
    for (std::size_t i = first; i < end; ++i) {
        left = std::min(left, line[i].x);
        right = std::max(right, line[i].x + line[i].width);
    }
    for (std::size_t i = first; i < end; ++i) line[i].x = left + right - line[i].x - line[i].width;
}

/// Turns what runs against the paragraph's direction, and then makes all places count from the left of a space that is
/// so wide.
void reorderLine(LinePlan& line, Length width) {
    const int base = line.text.style().rightToLeft;
    for (const LinePlan::Segment& segment : line.segments) {
        const auto levelOf = [&](std::size_t i) -> int { return line.text.spanOf(i).level; };
        int highest = base;
        for (std::size_t i = segment.first; i < segment.visibleEnd; ++i) highest = std::max(highest, levelOf(i));
        for (int level = highest; level > base; --level) {
            for (std::size_t first = segment.first, end; first < segment.visibleEnd; first = end + 1) {
                for (end = first; end < segment.visibleEnd && levelOf(end) >= level;) ++end;
                mirrorClusters(line, first, end);
            }
        }
    }
    if (base == 0) return;
    for (LinePlan::Place& place : line.places) place.x = width - place.x - place.width;
}

}  // namespace

Line setLine(const ShapedParagraph& paragraph, TextPosition from, const LineSpace& space,
             const LayoutContext& context) {
    constexpr std::size_t usualClusters = 128;
    LinePlan plan{paragraph, paragraph.clusterAt(from)};
    plan.places.reserve(std::min(usualClusters, paragraph.size() - plan.first));
    const Stretch whole = betweenIndents(paragraph, plan.first == 0, space.width);
    if (space.free.empty()) {
        fillStretch(plan, whole, false, space, context.settings);
    } else {
        fillFreeStretches(plan, whole, space, context.settings);
    }
    constexpr double costOfLine = 1500, costOfPlace = 40;
    context.work.count(costOfLine + costOfPlace * plan.places.size());
    if (plan.segments.empty()) return {.cramped = true};

    Line line{.ending = endingOf(plan)};
    line.isLast = line.ending == Line::Ending::paragraph ||
                  (line.ending == Line::Ending::pageBreak && !context.settings.markAfterPageBreak &&
                   takeRestAfterPageBreak(plan));
    line.end = paragraph.positionOf(plan.end());
    line.clearLeft = plan.endingBreak && plan.endingBreak->clearLeft;
    line.clearRight = plan.endingBreak && plan.endingBreak->clearRight;

    alignLine(plan);
    reorderLine(plan, space.width);
    const LineHeight height = heightOf(plan, line.isLast, space);
    line.overhang = height.overhang;
    line.box = groupBox({0, 0, space.width, height.height}, lineBoxes(plan, height, space, context));
    std::get<Group>(line.box.content).baseLine = height.baseLine;
    for (std::size_t i = plan.first; i < plan.end(); ++i) {
        if (paragraph[i].kind != Cluster::Kind::mark) continue;
        const auto* floating = std::get_if<std::shared_ptr<const Float>>(&paragraph.spanOf(i).item->content);
        if (floating) line.floats.push_back({floating->get(), plan[i].x});
    }
    return line;
}

ContentWidths widthsOf(const ShapedParagraph& paragraph) {
    constexpr Length usualTab = points(36);
    const ParagraphStyle& style = paragraph.style();
    ContentWidths widths;
    Length line = style.startIndent + style.firstIndent, word = line;
    for (std::size_t i = 0; i < paragraph.size(); ++i) {
        const Cluster& cluster = paragraph[i];
        if (cluster.breakBefore) word = style.startIndent;
        if (cluster.kind == Cluster::Kind::lineEnd) line = word = style.startIndent;
        if (cluster.kind == Cluster::Kind::tab) line = line < style.startIndent ? style.startIndent : line + usualTab;
        if (cluster.kind == Cluster::Kind::blank || cluster.kind == Cluster::Kind::scriptSpace) line += cluster.advance;
        if (!cluster.isVisible()) continue;
        widths.minimum = std::max(widths.minimum, word += cluster.advance);
        widths.preferred = std::max(widths.preferred, line += cluster.advance);
    }
    const Length end = std::max<Length>(style.endIndent, 0);
    return {widths.minimum + end, std::max(widths.minimum, widths.preferred) + end};
}

}  // namespace folioport::layout
