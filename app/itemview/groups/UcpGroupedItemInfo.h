#pragma once

#include <compare>

namespace folioport::itemview {

/// A position in the groups of a collection. An item may have several, or none. They are ordered by group, then by
/// item.
struct UcpGroupedItemInfo {
    constexpr UcpGroupedItemInfo() = default;
    constexpr UcpGroupedItemInfo(int itemIndex, int groupIndex) : ItemIndex(itemIndex), GroupIndex(groupIndex) {}

    int ItemIndex = -1;  ///< inside the group
    int GroupIndex = -1;

    friend constexpr bool operator==(const UcpGroupedItemInfo&, const UcpGroupedItemInfo&) = default;
    friend constexpr std::strong_ordering operator<=>(const UcpGroupedItemInfo& a, const UcpGroupedItemInfo& b) {
        if (const auto byGroup = a.GroupIndex <=> b.GroupIndex; byGroup != 0) return byGroup;
        return a.ItemIndex <=> b.ItemIndex;
    }
};

}  // namespace folioport::itemview
