#pragma once

#include <QPoint>
#include <QRect>
#include <vector>

#include "app/itemview/groups/UcpGroupedItemInfo.h"

namespace folioport::itemview {

/// Where items of one size stand: in lines, one under another, in one run or group by group. Everything is measured
/// from the top left corner of the first line or header. Items that are in no groups form one without header, number 0.
class LineLayout {
public:
    /// A group that takes room. Its header stands at its top.
    struct Group {
        int index;
        int top;
        int bottom;
        int items;  ///< 0 while it is collapsed
    };

    int itemWidth = 50, itemHeight = 50;
    /// The gaps between the items of a line, and between lines.
    int itemSpacing = 0, lineSpacing = 0;
    int itemsInLine = 1;
    int headerHeight = 0;
    /// The gaps between a header and the first line, and between groups.
    int beforeSpacing = 0, afterSpacing = 0;

    int columnStep() const { return itemWidth + itemSpacing; }
    int lineStep() const { return itemHeight + lineSpacing; }
    int groupHeight(int items) const;

    void clear() { groups_.clear(); }
    /// Groups come in order, but those that are hidden are left out.
    void addGroup(int index, int items);

    const std::vector<Group>& groups() const { return groups_; }
    int height() const { return groups_.empty() ? 0 : groups_.back().bottom; }
    /// The first group that ends at or below `y`.
    std::vector<Group>::const_iterator groupFrom(int y) const;
    /// The number of the nearest group after or before another that shows items, or −1.
    int nextOpenGroup(int index) const;
    int previousOpenGroup(int index) const;

    int groupTop(int index) const;
    int itemsTop(int groupTop) const { return groupTop + headerHeight + beforeSpacing; }
    int lineTop(UcpGroupedItemInfo position) const;
    QRect itemRect(UcpGroupedItemInfo position) const;
    /// The place of an item of a group whose items begin at `itemsTop`.
    QRect itemRect(int itemsTop, int item) const;
    /// With `gapHits` the gap under an item belongs to it.
    UcpGroupedItemInfo itemAt(const QPoint& point, bool gapHits) const;
    /// The items that a rectangle touches. The left and top edges of an item belong to it.
    std::vector<UcpGroupedItemInfo> itemsIn(const QRect& band) const;

    /// The nearest place below or above `y` where a view may begin: the top of a group or of a line, but no first line,
    /// so that headers stay in view. Without one, `last` or 0.
    int stopAfter(int y, int last) const;
    int stopBefore(int y) const;

private:
    std::vector<Group> groups_;
};

}  // namespace folioport::itemview
