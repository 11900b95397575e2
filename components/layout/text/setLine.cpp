#include "components/layout/text/setLine.h"

#include <algorithm>

#include "components/layout/text/alignLine.h"
#include "components/layout/text/fillStretch.h"
#include "components/layout/text/lineBoxes.h"
#include "components/layout/text/reorderLine.h"

namespace folioport::layout {
namespace {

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

}  // namespace

Line setLine(const ShapedParagraph& paragraph, TextPosition from, const LineSpace& space,
             const LayoutContext& context) {
    constexpr std::size_t usualClusters = 128;
    LinePlan plan{paragraph, paragraph.clusterAt(from)};
    plan.places.reserve(usualClusters);
    const Stretch whole = betweenIndents(paragraph, plan.first == 0, space.width);
    if (space.free.empty()) {
        fillStretch(plan, whole, false, space, context.settings);
    } else {
        fillFreeStretches(plan, whole, space, context.settings);
    }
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
