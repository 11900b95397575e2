#pragma once

#include <cstdint>
#include <deque>
#include <vector>

#include "app/itemview/groups/UcpGroupedItemInfo.h"

namespace folioport::itemview {

/// A set of positions that remembers the order of their coming. The items of a list without groups are group 0.
///
/// To add, to remove and to look up take constant time. The order is kept for as long as positions come, or go at its
/// ends; otherwise it's worked out anew when somebody asks for it.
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

    // False when nothing has changed.
    bool add(UcpGroupedItemInfo position);
    bool remove(UcpGroupedItemInfo position);
    void clear();

    // Items or groups have come, gone or moved; -1 stands for "not there". What is gone isn't selected any more.
    void followItem(int group, int oldIndex, int newIndex);
    void followGroup(int oldIndex, int newIndex);
    /// The items of a group stand in another order.
    void followSort(int group, const std::vector<int>& newIndices);

private:
    using Ticket = std::uint32_t;  // counts the positions that have come, from 1; 0: not there
    using Group = std::vector<Ticket>;

    template <class Groups>
    static auto* ticketIn(Groups& groups, UcpGroupedItemInfo position);
    const std::deque<UcpGroupedItemInfo>& order() const;
    void forgetOrder();

    std::vector<Group> groups_;  // as far as anything has come
    Ticket lastTicket_ = 0;
    int count_ = 0;
    mutable std::deque<UcpGroupedItemInfo> order_;
    mutable bool orderIsKnown_ = true;
};

}  // namespace folioport::itemview
