#pragma once

#include "app/itemview/groups/UcpGroupedItemInfo.h"
#include "app/itemview/model/UcpCollection.h"

namespace folioport::itemview {

class UcpGroups;

/// A collection whose items also stand in groups.
class UcpGroupedCollection : public UcpCollection {
public:
    using UcpCollection::UcpCollection;

    virtual UcpGroups* GetGroups() = 0;

    // A grouped index counts the positions of all groups, also of those that are collapsed or hidden.

    virtual UcpItem* FindGroupedItem(int groupedIndex);
    virtual int ComputeGroupedItemsCount();
    /// The first grouped index of the item from `from` on, or -1. Of each group only the item's first position counts.
    virtual int IndexOfGroupedItem(const UcpItem* item, int from);

    /// All positions of an item, in their order.
    std::vector<UcpGroupedItemInfo> positionsOf(const UcpItem* item);
    /// The first position of an item from `start` on; (-1, -1) when there is none.
    virtual UcpGroupedItemInfo TranslateIndexToGroup(int index, UcpGroupedItemInfo start = {});
    /// The index of the item at a position, or -1.
    virtual int TranslateIndexToGlobal(UcpGroupedItemInfo position);

    virtual void OnGroupsChanged(const UcpEventDescription* description) { CollectionChange(description); }
    virtual void OnGroupChanged(const UcpEventDescription* description) { CollectionChange(description); }

protected:
    std::unique_ptr<UcpSelectedItems> CreateSelectedItems() override;
    /// Takes an item that will leave the collection out of all groups. False when a handler has done more, and the item
    /// isn't in the collection any longer.
    virtual bool CollectionRemoveItem(UcpItem* item);
};

}  // namespace folioport::itemview
