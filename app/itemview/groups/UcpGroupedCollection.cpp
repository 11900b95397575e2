/*
 * Translates between three ways to name an item: its index in the collection, its position as
 * group and place, and a grouped index that runs through all groups. The loops over groups end
 * when GetItem returns null. Items know the lists they stand in, which positionsOf uses instead of
 * searching every group.
 */
#include "app/itemview/groups/UcpGroupedCollection.h"

#include <QPointer>
#include <algorithm>

#include "app/itemview/groups/UcpGroup.h"
#include "app/itemview/groups/UcpGroups.h"
#include "app/itemview/groups/UcpSelectedItemsGrouped.h"
#include "app/itemview/model/ItemList.h"
#include "app/itemview/model/UcpItem.h"

namespace folioport::itemview {

std::unique_ptr<UcpSelectedItems> UcpGroupedCollection::CreateSelectedItems() {
    return std::make_unique<UcpSelectedItemsGrouped>(this);
}

UcpItem* UcpGroupedCollection::FindGroupedItem(int groupedIndex) {
    for (int index = 0; const UcpGroup* group = GetGroups()->GetItem(index); ++index) {
        // With groups of 3 and 5 items, grouped index 4 passes the first group and becomes item 1
        // of the second.
        if (groupedIndex < group->GetItemsCount()) return group->GetItem(groupedIndex);
        groupedIndex -= group->GetItemsCount();
    }
    return nullptr;
}

int UcpGroupedCollection::ComputeGroupedItemsCount() {
    int count = 0;
    for (int index = 0; const UcpGroup* group = GetGroups()->GetItem(index); ++index) count += group->GetItemsCount();
    return count;
}

int UcpGroupedCollection::IndexOfGroupedItem(const UcpItem* item, int from) {
    for (int index = 0, begin = 0; const UcpGroup *group = GetGroups()->GetItem(index); ++index) {
        const int found = group->IndexOf(item);
        if (found >= 0 && begin + found >= from) return begin + found;
        begin += group->GetItemsCount();
    }
    return -1;
}

std::vector<UcpGroupedItemInfo> UcpGroupedCollection::positionsOf(const UcpItem* item) {
    std::vector<UcpGroupedItemInfo> positions;
    if (!item) return positions;
    for (const UcpItem::Place& place : item->places()) {
        const UcpGroup* group = place.list->group();
        // Skips lists that belong to no group, and groups of other collections.
        if (!group || group->Groups() != GetGroups()) continue;
        int index = group->IndexOf(item);
        positions.emplace_back(index, group->GetIndex());
        for (int more = place.times - 1; more > 0; --more) {
            // The search has no bound of its own; it relies on the list's count of how many times
            // the item stands in it.
            while (group->GetItem(++index) != item) {
            }
            positions.emplace_back(index, group->GetIndex());
        }
    }
    std::ranges::sort(positions);
    return positions;
}

UcpGroupedItemInfo UcpGroupedCollection::TranslateIndexToGroup(int index, UcpGroupedItemInfo start) {
    const auto positions = positionsOf(GetItem(index));
    // Needs the sorted order of positionsOf. The default start of (-1, -1) comes before every real
    // position.
    const auto found = std::ranges::lower_bound(positions, start);
    return found == positions.end() ? UcpGroupedItemInfo() : *found;
}

int UcpGroupedCollection::TranslateIndexToGlobal(UcpGroupedItemInfo position) {
    const UcpGroup* group = GetGroups()->GetItem(position.GroupIndex);
    return group ? IndexOf(group->GetItem(position.ItemIndex)) : -1;
}

bool UcpGroupedCollection::CollectionRemoveItem(UcpItem* item) {
    // A single place is taken for the collection's own list, so there is no group to leave.
    if (item->places().size() < 2) return true;
    const QPointer<UcpGroupedCollection> self = this;
    const auto itemGuard = item->guard();
    // Goes backwards, since leaving a group shortens the list of places. A handler may take away
    // several at once, hence the check of the index in each round.
    for (std::size_t place = item->places().size(); place-- > 0;) {
        if (place >= item->places().size()) continue;
        if (UcpGroup* group = item->places()[place].list->group()) group->OnCollectionRemoveItem(item);
        // Handlers may have deleted the collection or the item.
        if (!self || itemGuard.expired()) return false;
    }
    return item->Collection() == this;
}

}  // namespace folioport::itemview
