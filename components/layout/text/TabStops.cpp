#include "components/layout/text/TabStops.h"

#include <algorithm>

namespace folioport::layout {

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
        if (!isOwn || (stop.kind == TabStop::Kind::start && stop.position >= paperEdge_)) {
            return {std::max<Length>(right - x, 0), stop.leader, true, right};
        }
        stop.position = std::min(stop.position, std::max(paperEdge_, right));
        right = stop.kind == TabStop::Kind::end ? stop.position : std::max(paperEdge_, right);
    }
    const Length before = widthBefore(stop, tab);
    const Length overshoot =
        stop.kind == TabStop::Kind::centre ? std::max<Length>(stop.position + before - right, 0) : 0;
    return {std::max<Length>(stop.position - before - overshoot - x, 0), stop.leader, false, right};
}

/// A hanging indent is a stop too, and the default stops begin behind the last.
TabStop TabStops::nextStop(Length x, bool& isOwn) const {
    const ParagraphStyle& style = text_.style();
    const auto own = std::ranges::find_if(
        style.tabs, [&](const TabStop& stop) { return stop.position > x && stop.kind != TabStop::Kind::bar; });
    const bool hangs = style.startIndent > x && style.firstIndent < 0;
    if (own != style.tabs.end() && !(hangs && style.startIndent < own->position)) return *own;
    if (hangs) return {style.startIndent};
    isOwn = false;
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

/// How much of the text behind the tab stands before the stop.
Length TabStops::widthBefore(const TabStop& stop, std::size_t tab) const {
    if (stop.kind == TabStop::Kind::start) return 0;
    Length width = 0;
    bool inNumber = false;
    for (std::size_t i = tab + 1; i < text_.size() && width < 2 * (paperEdge_ + width_); ++i) {
        const Cluster& cluster = text_[i];
        if (cluster.kind == Cluster::Kind::tab || cluster.kind == Cluster::Kind::lineEnd) break;
        if (stop.kind == TabStop::Kind::decimal && cluster.kind != Cluster::Kind::mark) {
            const std::string_view sign = text_.textOf(i, i + 1);
            const bool isDigit = sign.size() == 1 && sign[0] >= '0' && sign[0] <= '9';
            if (sign == "." || (inNumber && !isDigit && sign != ",")) break;
            inNumber = inNumber || isDigit;
        }
        if (cluster.kind != Cluster::Kind::softHyphen) width += cluster.advance;
    }
    return stop.kind == TabStop::Kind::centre ? width / 2 : width;
}

}  // namespace folioport::layout
