/*
 * Keeps a table of tickets by group and item, in which 0 means not selected and a later position
 * has a higher ticket. The table alone thus holds both the set and its order; order_ is a copy of
 * the positions that order() rebuilds by ticket when orderIsKnown_ is false. The follow methods
 * shift the table as the items or groups have shifted and then forget the order, whose positions
 * would be out of date. count_ has to match the number of tickets that aren't 0, so whatever drops
 * a ticket must also lower it.
 */
#include "app/itemview/model/SelectedPositions.h"

#include <algorithm>
#include <utility>

namespace folioport::itemview {

namespace {

/// Does to the list what was done to the one that it goes with. What lies beyond its end is empty. False when nothing
/// was to be done.
template <class List>
bool followChange(List& list, int oldIndex, int newIndex) {
    const auto has = [&](int index) { return index >= 0 && index < static_cast<int>(list.size()); };
    // Past the end nothing is selected, so a change that lies wholly there shifts nothing. An item
    // added right at the end needs no entry either.
    if (!has(oldIndex) && !has(newIndex)) return false;
    if (newIndex < 0) {
        list.erase(list.begin() + oldIndex);
    } else if (oldIndex < 0) {
        list.emplace(list.begin() + newIndex);
    } else {
        // A move may start or end past the stored part, which then grows with empty entries: with
        // 3 entries, a move from 1 to 5 makes it 6.
        list.resize(std::max(list.size(), static_cast<std::size_t>(std::max(oldIndex, newIndex)) + 1));
        const auto from = list.begin() + oldIndex, to = list.begin() + newIndex;
        // Moving 0 to 2 turns A, B, C, D into B, C, A, D; moving 2 to 0 turns it into C, A, B, D.
        from < to ? std::rotate(from, from + 1, to + 1) : std::rotate(to, from, from + 1);
    }
    return true;
}

}  // namespace

template <class Groups>
auto* SelectedPositions::ticketIn(Groups& groups, UcpGroupedItemInfo position) {
    // A negative index becomes a huge unsigned number and fails the bounds test below, so (-1, -1)
    // gives null.
    const auto group = static_cast<std::size_t>(position.GroupIndex);
    const auto item = static_cast<std::size_t>(position.ItemIndex);
    return group < groups.size() && item < groups[group].size() ? &groups[group][item] : nullptr;
}

const std::deque<UcpGroupedItemInfo>& SelectedPositions::order() const {
    // Marks the order as known and returns at once if it already was.
    if (std::exchange(orderIsKnown_, true)) return order_;
    std::vector<std::pair<Ticket, UcpGroupedItemInfo>> positions;
    positions.reserve(static_cast<std::size_t>(count_));
    for (int group = 0; const Group& tickets : groups_) {
        for (int item = 0; const Ticket ticket : tickets) {
            if (ticket) positions.emplace_back(ticket, UcpGroupedItemInfo(item, group));
            ++item;
        }
        ++group;
    }
    // No two positions share a ticket, so sorting by it gives back the order of their coming.
    std::ranges::sort(positions, {}, &std::pair<Ticket, UcpGroupedItemInfo>::first);
    order_.clear();
    for (const auto& [ticket, position] : positions) order_.push_back(position);
    return order_;
}

void SelectedPositions::forgetOrder() {
    orderIsKnown_ = false;
    // With nothing selected there is no order to work out. As the order is unknown here, clear()
    // drops the whole table and marks the empty order as known.
    if (count_ == 0) clear();
}

bool SelectedPositions::contains(UcpGroupedItemInfo position) const {
    const Ticket* ticket = ticketIn(groups_, position);
    return ticket && *ticket;
}

UcpGroupedItemInfo SelectedPositions::at(int place) const {
    return place >= 0 && place < count_ ? order()[static_cast<std::size_t>(place)] : UcpGroupedItemInfo();
}

int SelectedPositions::find(UcpGroupedItemInfo position) const {
    return contains(position) ? static_cast<int>(std::ranges::find(order(), position) - order().begin()) : -1;
}

UcpGroupedItemInfo SelectedPositions::lowest() const {
    return count_ ? std::ranges::min(order()) : UcpGroupedItemInfo();
}

bool SelectedPositions::add(UcpGroupedItemInfo position) {
    if (position.GroupIndex < 0 || position.ItemIndex < 0 || contains(position)) return false;
    const auto group = static_cast<std::size_t>(position.GroupIndex);
    const auto item = static_cast<std::size_t>(position.ItemIndex);
    if (group >= groups_.size()) groups_.resize(group + 1);
    if (item >= groups_[group].size()) groups_[group].resize(item + 1);
    groups_[group][item] = ++lastTicket_;
    ++count_;
    // While the order is unknown the ticket is enough: order() will put the position last.
    if (orderIsKnown_) order_.push_back(position);
    return true;
}

bool SelectedPositions::remove(UcpGroupedItemInfo position) {
    if (!contains(position)) return false;
    *ticketIn(groups_, position) = 0;
    --count_;
    // The position was selected, so a known order has at least one entry and both ends may be
    // read.
    if (orderIsKnown_ && order_.back() == position) {
        order_.pop_back();
    } else if (orderIsKnown_ && order_.front() == position) {
        order_.pop_front();
    } else {
        forgetOrder();
    }
    return true;
}

void SelectedPositions::clear() {
    // One of many items is selected most of the time: their long list is kept.
    if (orderIsKnown_) {
        for (const UcpGroupedItemInfo position : order_) *ticketIn(groups_, position) = 0;
    } else {
        groups_.clear();
    }
    order_.clear();
    orderIsKnown_ = true;
    // No ticket is left in the table, so counting can start over.
    lastTicket_ = 0;
    count_ = 0;
}

void SelectedPositions::followItem(int group, int oldIndex, int newIndex) {
    if (group < 0 || group >= static_cast<int>(groups_.size())) return;
    // This must come before the entry is erased: followChange knows nothing of count_, which would
    // stay one too high.
    if (newIndex < 0) remove({oldIndex, group});
    // `remove` may have emptied the list.
    if (group < static_cast<int>(groups_.size()) &&
        followChange(groups_[static_cast<std::size_t>(group)], oldIndex, newIndex))
        forgetOrder();
}

void SelectedPositions::followGroup(int oldIndex, int newIndex) {
    if (newIndex < 0 && oldIndex >= 0 && oldIndex < static_cast<int>(groups_.size())) {
        const Group& tickets = groups_[static_cast<std::size_t>(oldIndex)];
        // Tickets 0, 5, 0, 7 are four entries with two zeros, so count_ falls by 2.
        count_ -= static_cast<int>(tickets.size() - static_cast<std::size_t>(std::ranges::count(tickets, Ticket(0))));
    }
    if (followChange(groups_, oldIndex, newIndex)) forgetOrder();
}

void SelectedPositions::followSort(int group, const std::vector<int>& newIndices) {
    if (group < 0 || group >= static_cast<int>(groups_.size())) return;
    Group& tickets = groups_[static_cast<std::size_t>(group)];
    Group sorted(newIndices.size());
    // With new indices 2, 0, 1 the tickets 0, 4, 0 become 4, 0, 0. Items past the stored tickets
    // aren't selected and keep their 0.
    for (std::size_t item = 0; item < tickets.size() && item < newIndices.size(); ++item)
        sorted[static_cast<std::size_t>(newIndices[item])] = tickets[item];
    tickets = std::move(sorted);
    forgetOrder();
}

}  // namespace folioport::itemview
