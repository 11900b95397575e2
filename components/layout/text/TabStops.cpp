/*
 * Works out how wide a tab becomes and where a number starts in a table cell. The stop comes from
 * the tab itself, the paragraph's list, the hanging indent or the default grid; the text that
 * belongs before it is then measured and taken off. Nothing is remembered between calls: the
 * caller passes the place and the right edge, and takes over the edge that comes back.
 */
#include "components/layout/text/TabStops.h"

#include <algorithm>

namespace folioport::layout {
namespace {

/// Behind the number at `first`, without decimals; one of these signs may part its thousands.
std::size_t endOfWhole(std::string_view text, std::size_t first, std::initializer_list<std::string_view> signs) {
    constexpr std::size_t groupSize = 3;
    const auto endOfDigits = [&](std::size_t from) {
        return std::min(text.find_first_not_of("0123456789", from), text.size());
    };
    for (std::size_t end = endOfDigits(first);;) {
        const auto sign = std::ranges::find_if(signs, [&](auto part) { return text.substr(end).starts_with(part); });
        if (sign == signs.end()) return end;
        const std::size_t group = end + sign->size();
        // A group has exactly three digits: "1,234,567" is taken whole, but "1,2345" ends behind
        // the 1.
        if (endOfDigits(group) != group + groupSize) return end;
        end = group + groupSize;
    }
}

/// How much of a text stands before the decimal point of its first number: "1,234" of "1,234.5", "1.234" of "1.234,5".
std::size_t lengthBeforePoint(std::string_view text) {
    // Starting at a point too makes ".5" give 0. A text without digits or points stands before the
    // stop as a whole.
    const std::size_t first = std::min(text.find_first_of("0123456789."), text.size());
    const std::size_t end = endOfWhole(text, first, {"."});
    // Points count as thousands signs only if a comma follows: "1.234,5" gives 5, while "1.234"
    // alone falls to the second reading and gives 1.
    const bool hasComma = text.substr(end).starts_with(',') && text.substr(first, end - first).find('.') != text.npos;
    return hasComma ? end : endOfWhole(text, first, {",", " ", "\u00A0", "\u202F", "'", "\u2019"});
}

}  // namespace

// Without paper the line's own width is the limit. From right to left places count from the right
// edge, so a paper that begins at -100 beside a width of 500 ends at 600.
TabStops::TabStops(const ShapedParagraph& text, const LineSpace& space, const Settings& settings)
    : text_(text),
      width_(space.width),
      paperEdge_(space.paper.width == 0     ? width_
                 : text.style().rightToLeft ? width_ - space.paper.x
                                            : space.paper.right()),
      defaultTab_(settings.defaultTab > 0 ? settings.defaultTab : points(36)) {}

TabStops::Jump TabStops::jump(std::size_t tab, Length x, Length right) const {
    bool isOwn = true;
    const auto* positioned = std::get_if<PositionTab>(&text_.spanOf(tab).item->content);
    TabStop stop = positioned ? stopOf(*positioned) : nextStop(x, isOwn);
    if (stop.position > right) {
        // Default stops don't reach past the stretch, nor do start stops at or behind the paper's
        // edge. The tab then fills what is left.
        if (!isOwn || (stop.kind == TabStop::Kind::start && stop.position >= paperEdge_)) {
            return {std::max<Length>(right - x, 0), stop.leader, true, right};
        }
        // Other stops may widen the line. With a right edge of 400 and paper to 500, an end stop
        // at 450 moves the edge to 450, a start stop there moves it to 500.
        stop.position = std::min(stop.position, std::max(paperEdge_, right));
        right = stop.kind == TabStop::Kind::end ? stop.position : std::max(paperEdge_, right);
    }
    const Length before = widthBefore(stop, tab + 1);
    // Centred text is pushed back from the right edge: with a stop at 380, an edge of 400 and text
    // of 60, it starts at 340 instead of 350.
    const Length overshoot =
        stop.kind == TabStop::Kind::centre ? std::max<Length>(stop.position + before - right, 0) : 0;
    return {std::max<Length>(stop.position - before - overshoot - x, 0), stop.leader, false, right};
}

Length TabStops::startInCell(std::size_t first, const Stretch& room) const {
    const ParagraphStyle& style = text_.style();
    const bool isMoved = style.alignment == ParagraphStyle::Alignment::centre ||
                         style.alignment == ParagraphStyle::Alignment::end || style.rightToLeft;
    if (isMoved || style.tabs.size() != 1 || style.tabs[0].kind != TabStop::Kind::decimal) return room.left;
    // A line that merely continues the one above keeps the left edge; only the first and those
    // behind a line end go to the stop.
    if (first > 0 && text_[first - 1].kind != Cluster::Kind::lineEnd) return room.left;
    Length width = 0;
    for (std::size_t i = first; i < text_.size() && text_[i].kind != Cluster::Kind::lineEnd; ++i) {
        width += advanceOf(i);
        if (text_[i].kind == Cluster::Kind::tab || room.left + width > room.right) return room.left;
    }
    const Length atStop = style.tabs[0].position - widthBefore(style.tabs[0], first);
    // With room from 0 to 100, a stop at 80 and a number of 50 with 10 before its point, 70 would
    // overrun the cell, so it starts at 50.
    return std::max(std::min(atStop, room.right - width), room.left);
}

/// A hanging indent is a stop too, and the default stops begin behind the last.
TabStop TabStops::nextStop(Length x, bool& isOwn) const {
    const ParagraphStyle& style = text_.style();
    // The first match in list order is taken, so the stops must be in ascending order to give the
    // nearest.
    const auto own = std::ranges::find_if(
        style.tabs, [&](const TabStop& stop) { return stop.position > x && stop.kind != TabStop::Kind::bar; });
    const bool hangs = style.startIndent > x && style.firstIndent < 0;
    if (own != style.tabs.end() && !(hangs && style.startIndent < own->position)) return *own;
    if (hangs) return {style.startIndent};
    isOwn = false;
    // Division rounds towards zero, so negative places need their own formula. With stops every
    // 720, -100 leads to 0, 0 to 720 and 720 to 1440.
    return {x < 0 ? (x + 1) / defaultTab_ * defaultTab_ : (x / defaultTab_ + 1) * defaultTab_};
}

TabStop TabStops::stopOf(const PositionTab& tab) const {
    const Length start = tab.toIndents ? text_.style().startIndent : 0;
    const Length end = width_ - (tab.toIndents ? text_.style().endIndent : 0);
    const Length position = tab.alignment == TabStop::Kind::centre ? (start + end) / 2
                            : tab.alignment == TabStop::Kind::end  ? end
                                                                   : start;
    return {position, tab.alignment, tab.leader};
}

/// How much of the text from there on to the next tab stands before the stop.
Length TabStops::widthBefore(const TabStop& stop, std::size_t first) const {
    if (stop.kind == TabStop::Kind::start) return 0;
    Length width = 0;
    std::size_t end = first;
    // The limit spares measuring a long paragraph to its end for each tab.
    for (; end < text_.size() && width < 2 * (paperEdge_ + width_); ++end) {
        if (text_[end].kind == Cluster::Kind::tab || text_[end].kind == Cluster::Kind::lineEnd) break;
        width += advanceOf(end);
    }
    if (stop.kind == TabStop::Kind::decimal) {
        // Clusters from the decimal point on are taken off again, from the back. Behind the last
        // cluster, `first` still reads the extra one that ends the text.
        const std::size_t point = text_[first].textStart + lengthBeforePoint(text_.textOf(first, end));
        while (end > first && text_[end - 1].textStart >= point) width -= advanceOf(--end);
    }
    return stop.kind == TabStop::Kind::centre ? width / 2 : width;
}

Length TabStops::advanceOf(std::size_t cluster) const {
    return text_[cluster].kind == Cluster::Kind::softHyphen ? 0 : text_[cluster].advance;
}

}  // namespace folioport::layout
