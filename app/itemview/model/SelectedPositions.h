#pragma once

#include <cstdint>
#include <vector>

#include "app/itemview/groups/UcpGroupedItemInfo.h"

namespace folioport::itemview {

/// A set of positions that remembers the order of their coming. A list without groups is group 0.
///
/// To add, to remove and to look up take constant time. The order is worked out when somebody asks for it, and then
/// kept for as long as positions come, or go at its ends.
class SelectedPositions {
public:
    int count() const { return count_; }
    bool contains(UcpGroupedItemInfo position) const;
    /// The positions in the order of their coming; (-1, -1) outside.
    UcpGroupedItemInfo at(int place) const;
    /// -1 when it isn't there.
    int find(UcpGroupedItemInfo position) const;
    /// The first by group and item; (-1, -1) when there is none.
    UcpGroupedItemInfo lowest() const;

    // Answer whether anything has changed.
    bool add(UcpGroupedItemInfo position);
    bool remove(UcpGroupedItemInfo position);
    void addGroup(int group, int itemCount);
    void clear();

    // Items or groups have come, gone or moved; -1 stands for "not there". What is gone isn't selected any more.
    void followItem(int group, int oldIndex, int newIndex);
    void followGroup(int oldIndex, int newIndex);
    /// The items of a group stand in another order.
    void followSort(int group, const std::vector<int>& newIndices);

private:
    using Ticket = std::uint32_t;  // the number of a selection, from 1; 0 is not selected

    const std::vector<UcpGroupedItemInfo>& order() const;

    std::vector<std::vector<Ticket>> tickets_;  // by group and item, as far as anything is selected
    Ticket lastTicket_ = 0;
    int count_ = 0;
    mutable std::vector<UcpGroupedItemInfo> order_;
    mutable std::size_t orderBegin_ = 0;
    mutable bool orderIsKnown_ = true;
};

}  // namespace folioport::itemview
