/*
 * Draws the borders and the shading of a paragraph. The constructor compares it with its
 * neighbours and settles which lines stand above and below; draw then uses these choices for each
 * part in a column. The style is held by reference and must outlive the box.
 */
#include "components/layout/flow/ParagraphBox.h"

#include <algorithm>

namespace folioport::layout {
namespace {

constexpr Length beyondIndents = points(1.5);

Length outermostStart(const ParagraphStyle& style) {
    // A hanging first line pulls the edge outwards: 720 with a first indent of -360 gives 360. A
    // positive one doesn't count.
    return style.startIndent + std::min<Length>(style.firstIndent, 0);
}

// Gives the same answer from either side, so the upper paragraph drops its bottom border exactly
// when the lower one draws the line between them.
bool shareBox(const ParagraphStyle& style, const Paragraph* neighbour) {
    if (!neighbour) return false;
    const ParagraphStyle& other = *neighbour->style;
    return style.borders == other.borders && style.borderBetween == other.borderBetween &&
           outermostStart(style) == outermostStart(other) && style.endIndent == other.endIndent;
}

}  // namespace

ParagraphBox::ParagraphBox(const Neighbours& paragraph)
    : style_(*paragraph.self->style), continuesBox_(shareBox(style_, paragraph.before)) {
    top_ = continuesBox_ ? style_.borderBetween : style_.borders.top;
    if (!shareBox(style_, paragraph.after)) bottom_ = style_.borders.bottom;
    if (continuesBox_ && style_.shading) gapShading_ = paragraph.before->style->shading;
}

void ParagraphBox::draw(const Part& part, Length columnWidth, Boxes& boxes) const {
    const Border &leftLine = style_.borders.left, &rightLine = style_.borders.right;
    const auto reach = [](const Border& line) { return beyondIndents + (line ? line.space + line.width : 0); };
    const Length start = outermostStart(style_), end = style_.endIndent;
    // Indents follow the reading direction, so in right-to-left text the end indent lies on the
    // left.
    const Length left = (style_.rightToLeft ? end : start) - reach(leftLine);
    const Length width = columnWidth - (style_.rightToLeft ? start : end) + reach(rightLine) - left;
    const Length gap = continuesBox_ ? part.gapAbove : 0;
    const Rect outer{left, part.top - gap, width, part.bottom - part.top + gap};

    if (gapShading_ && gap > 0) boxes.push_back({{left, outer.y, width, gap}, Ground{*gapShading_}});
    if (style_.shading) boxes.push_back({{left, part.top, width, part.bottom - part.top}, Ground{*style_.shading}});
    const Border top = part.begins ? top_ : Border{};
    // In a shared box the side lines also span the gap, while the line between stands below it:
    // with a gap of 100 and a top of 500, the sides begin at 400 and the line lies at 500.
    addBorders(outer, {continuesBox_ ? Border{} : top, rightLine, part.ends ? bottom_ : Border{}, leftLine}, boxes);
    if (continuesBox_) addBorders({left, part.top, width, part.bottom - part.top}, {.top = top}, boxes);
}

}  // namespace folioport::layout
