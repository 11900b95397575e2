/*
 * Keeps an ordered list of groups that it doesn't own and ties them to itself by their groups_
 * pointer, so a group stands in one list at a time. Insert, Delete and Move finish with list and
 * pointer before GroupsChanged tells of it, with -1 as the index of a group that wasn't there or
 * is gone.
 */
#include "app/itemview/groups/UcpStandardGroups.h"

#include <algorithm>

#include "app/itemview/groups/UcpGroup.h"
#include "app/itemview/groups/UcpGroupsEventDesc.h"

namespace folioport::itemview {

UcpStandardGroups::~UcpStandardGroups() {
    for (UcpGroup* group : groups_) group->groups_ = nullptr;
}

UcpGroup* UcpStandardGroups::GetItem(int index) const {
    return index >= 0 && index < GetCount() ? groups_[static_cast<std::size_t>(index)] : nullptr;
}

int UcpStandardGroups::IndexOf(const UcpGroup* group) const {
    if (!group || group->groups_ != this) return -1;
    // lastIndex_ is only a guess, as changes to the list don't correct it. The search runs only
    // when the group isn't found there.
    if (GetItem(group->lastIndex_) != group)
        group->lastIndex_ = static_cast<int>(std::ranges::find(groups_, group) - groups_.begin());
    return group->lastIndex_;
}

int UcpStandardGroups::Add(UcpGroup* group) {
    if (!group || group->groups_) return -1;
    const int index = GetCount();
    Insert(index, group);
    return index;
}

void UcpStandardGroups::Insert(int index, UcpGroup* group) {
    if (!group || group->groups_ || index < 0 || index > GetCount()) return;
    groups_.insert(groups_.begin() + index, group);
    group->groups_ = this;
    const UcpGroupsEventDesc change(-1, index);
    GroupsChanged(&change);
}

void UcpStandardGroups::Delete(int index) {
    UcpGroup* group = GetItem(index);
    if (!group) return;
    groups_.erase(groups_.begin() + index);
    group->groups_ = nullptr;
    const UcpGroupsEventDesc change(index, -1);
    GroupsChanged(&change);
}

void UcpStandardGroups::Move(int from, int to) {
    UcpGroup* group = GetItem(from);
    if (!group || !GetItem(to)) return;
    groups_.erase(groups_.begin() + from);
    // `to` counts after the removal: moving 0 to 2 in A, B, C, D gives B, C, A, D.
    groups_.insert(groups_.begin() + to, group);
    const UcpGroupsEventDesc change(from, to);
    GroupsChanged(&change);
}

void UcpStandardGroups::Clear() {
    // A handler told of a deletion may destroy this list, so the count is read only while it
    // lives.
    const auto self = guard();
    while (!self.expired() && GetCount()) Delete(0);
}

void UcpStandardGroups::OnGroupDestroyed(UcpGroup* group) { Delete(IndexOf(group)); }

}  // namespace folioport::itemview
