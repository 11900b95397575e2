/*
 * Computes where headers, lines and items stand, and finds the groups, items and scroll stops at
 * given coordinates. The fields are set first; addGroup then stacks the groups from them, so a
 * later change of size or spacing needs clear and new groups. Numbers, tops and bottoms have to
 * rise along groups_, which the binary searches depend on.
 */
#include "app/itemview/views/LineLayout.h"

#include <algorithm>

#include "app/itemview/container/rectangles.h"

namespace folioport::itemview {

int LineLayout::groupHeight(int items) const {
    if (items <= 0) return headerHeight;
    // 7 items at 3 in a line make 6 / 3 + 1 = 3 lines. With header 20, gap below it 5, items of 50
    // and line gap 10 the height is 20 + 5 + 3 * 60 - 10 = 195, since no gap follows the last
    // line.
    const int lines = (items - 1) / itemsInLine + 1;
    return headerHeight + beforeSpacing + lines * lineStep() - lineSpacing;
}

void LineLayout::addGroup(int index, int items) {
    const int top = groups_.empty() ? 0 : groups_.back().bottom + afterSpacing;
    // A group without height, such as a collapsed one without header, is left out and adds no gap
    // either.
    if (const int height = groupHeight(items); height > 0) groups_.push_back({index, top, top + height, items});
}

std::vector<LineLayout::Group>::const_iterator LineLayout::groupFrom(int y) const {
    return std::ranges::lower_bound(groups_, y, {}, &Group::bottom);
}

int LineLayout::nextOpenGroup(int index) const {
    auto group = std::ranges::upper_bound(groups_, index, {}, &Group::index);
    group = std::find_if(group, groups_.end(), [](const Group& each) { return each.items > 0; });
    return group == groups_.end() ? -1 : group->index;
}

int LineLayout::previousOpenGroup(int index) const {
    auto group = std::ranges::lower_bound(groups_, index, {}, &Group::index);
    while (group != groups_.begin())
        if ((--group)->items > 0) return group->index;
    return -1;
}

int LineLayout::groupTop(int index) const {
    const auto group = std::ranges::lower_bound(groups_, index, {}, &Group::index);
    // A group that takes no room answers with the top of the next one that does.
    if (group != groups_.end()) return group->top;
    return groups_.empty() ? 0 : height() + afterSpacing;
}

int LineLayout::lineTop(UcpGroupedItemInfo position) const {
    return itemsTop(groupTop(position.GroupIndex)) + position.ItemIndex / itemsInLine * lineStep();
}

QRect LineLayout::itemRect(UcpGroupedItemInfo position) const {
    return itemRect(itemsTop(groupTop(position.GroupIndex)), position.ItemIndex);
}

QRect LineLayout::itemRect(int itemsTop, int item) const {
    return {item % itemsInLine * columnStep(), itemsTop + item / itemsInLine * lineStep(), itemWidth, itemHeight};
}

UcpGroupedItemInfo LineLayout::itemAt(const QPoint& point, bool gapHits) const {
    const auto group = groupFrom(point.y());
    if (point.x() < 0 || point.y() < 0 || group == groups_.end()) return {};
    const int column = std::min(point.x() / columnStep(), itemsInLine - 1);
    const int y = point.y() - itemsTop(group->top);
    if (y < 0 || point.x() - column * columnStep() > itemWidth) return {};
    const int line = y / lineStep();
    const int item = line * itemsInLine + column;
    if (item >= group->items || (!gapHits && y - line * lineStep() > itemHeight)) return {};
    return {item, group->index};
}

std::vector<UcpGroupedItemInfo> LineLayout::itemsIn(const QRect& band) const {
    std::vector<UcpGroupedItemInfo> found;
    const int right = rightOf(band), bottom = bottomOf(band);
    if (right < 0 || bottom < 0) return found;
    // Adding the gap skips an item that ends left of the band: with width 50 and gap 10, a band
    // from 50 begins in column 60 / 60 = 1, one from 49 in column 0.
    const int firstColumn = std::max(band.x() + itemSpacing, 0) / columnStep();
    const int lastColumn = std::min(right / columnStep(), itemsInLine - 1);
    for (auto group = groupFrom(band.y()); group != groups_.end() && itemsTop(group->top) <= bottom; ++group) {
        const int first = itemsTop(group->top);
        const int lastLine = (bottom - first) / lineStep();
        for (int line = std::max(band.y() - first + lineSpacing, 0) / lineStep(); line <= lastLine; ++line) {
            if (line * itemsInLine >= group->items) break;
            for (int column = firstColumn; column <= lastColumn; ++column)
                if (const int item = line * itemsInLine + column; item < group->items)
                    found.emplace_back(item, group->index);
        }
    }
    return found;
}

int LineLayout::stopAfter(int y, int last) const {
    for (auto group = groupFrom(y + 1); group != groups_.end(); ++group) {
        if (group->items <= 0) continue;
        if (y < group->top) return group->top;
        const int first = itemsTop(group->top);
        const int line = (std::max(y - first, 0) + lineSpacing) / lineStep() + 1;
        if (line * itemsInLine < group->items) return first + line * lineStep();
    }
    return last;
}

int LineLayout::stopBefore(int y) const {
    auto group = std::ranges::lower_bound(groups_, y, {}, &Group::top);
    while (group != groups_.begin()) {
        if ((--group)->items <= 0) continue;
        const int first = itemsTop(group->top);
        // The 1 makes a line's top lead to the line before it: at 120 with steps of 60, 119 / 60 =
        // 1. The minimum covers a y below the last line.
        const int line = std::min((y - first - 1) / lineStep(), (group->items - 1) / itemsInLine);
        return line > 0 ? first + line * lineStep() : group->top;
    }
    return 0;
}

}  // namespace folioport::itemview
