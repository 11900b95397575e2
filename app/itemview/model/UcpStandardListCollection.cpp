/*
 * Holds the items in one ordered list and reports its changes through CollectionChange with an old
 * and a new index, where -1 means outside the list. An item is tied to the collection before it
 * enters the list and released after it has left, and only then is the change reported. Delete
 * builds on Extract, and Clear on Delete. The groups are made when first asked for.
 */
#include "app/itemview/model/UcpStandardListCollection.h"

#include <QPointer>

#include "app/itemview/groups/UcpGroup.h"
#include "app/itemview/groups/UcpStandardGroups.h"
#include "app/itemview/model/UcpCollectionEventDesc.h"
#include "app/itemview/model/UcpCollectionSortEventDesc.h"
#include "app/itemview/model/UcpItem.h"

namespace folioport::itemview {

// Gives the list a way to remove by index that takes the same steps and sends the same report as
// any other Extract.
UcpStandardListCollection::UcpStandardListCollection(QObject* parent)
    : UcpGroupedCollection(parent), items_([this](int index) { Extract(index); }) {}

UcpStandardListCollection::~UcpStandardListCollection() {
    DetachAllContainers();
    groups_.reset();
    // The groups are gone by now, and the items are taken straight from the list, from its end,
    // without the questions and reports of Extract.
    while (GetCount()) {
        UcpItem* item = items_.take(GetCount() - 1);
        ClearItemCollection(item);
        if (AllowItemsDestroying()) delete item;
    }
}

UcpItem* UcpStandardListCollection::GetNextItem(UcpItem* item) {
    const int index = IndexOf(item);
    // Without the test, an unknown item with index -1 would yield the item at 0.
    return index < 0 ? nullptr : GetItem(index + 1);
}

UcpGroups* UcpStandardListCollection::GetGroups() {
    if (!groups_) groups_ = CreateGroups();
    return groups_.get();
}

std::unique_ptr<UcpStandardGroups> UcpStandardListCollection::CreateGroups() {
    return std::make_unique<UcpStandardGroups>(this);
}

int UcpStandardListCollection::Add(UcpItem* item) {
    const int index = GetCount();
    if (!SetItemCollection(item)) return -1;
    items_.insert(index, item);
    const UcpCollectionEventDesc change(-1, index);
    CollectionChange(&change);
    return index;
}

void UcpStandardListCollection::Insert(int index, UcpItem* item) {
    // The range is checked first, so that a wrong index doesn't leave the item tied to the
    // collection. GetCount() is allowed and appends.
    if (index < 0 || index > GetCount() || !SetItemCollection(item)) return;
    items_.insert(index, item);
    const UcpCollectionEventDesc change(-1, index);
    CollectionChange(&change);
}

UcpItem* UcpStandardListCollection::Extract(int index) {
    UcpItem* item = GetItem(index);
    if (!item || !CollectionRemoveItem(item)) return nullptr;
    // Looked up again, as the place may have changed while CollectionRemoveItem ran.
    index = IndexOf(item);
    items_.take(index);
    ClearItemCollection(item);
    const UcpCollectionEventDesc change(index, -1);
    CollectionChange(&change);
    return item;
}

void UcpStandardListCollection::Delete(int index) {
    // Asked beforehand, because a handler called by Extract may destroy the collection.
    const bool destroy = AllowItemsDestroying();
    UcpItem* item = Extract(index);
    if (destroy) delete item;
}

void UcpStandardListCollection::Move(int from, int to) {
    if (!GetItem(from) || !GetItem(to)) return;
    items_.move(from, to);
    const UcpCollectionEventDesc change(from, to);
    CollectionChange(&change);
}

void UcpStandardListCollection::Clear() {
    if (!GetCount()) return;
    const QPointer<UcpStandardListCollection> self = this;
    BeginUpdate();
    if (self) resetSelections();
    // Reads groups_ directly, so that no groups are created just to be emptied. self is tested
    // after each step that may run handlers.
    for (int group = 0; self && groups_ && group < groups_->GetCount(); ++group) groups_->GetItem(group)->Clear();
    while (self && GetCount()) Delete(0);
    if (self) EndUpdate();
}

void UcpStandardListCollection::SetOrder(const std::vector<int>& order) {
    std::vector<int> newIndices(order.size());
    // Turns the order round: {2, 0, 1} gives {1, 2, 0}, so the item from 2 is now at 0. `order`
    // must name each present index exactly once, as it's used unchecked.
    for (int index = 0; const int oldIndex : order) newIndices[static_cast<std::size_t>(oldIndex)] = index++;
    items_.sort(order);
    const UcpCollectionSortEventDesc change(newIndices);
    CollectionChange(&change);
}

}  // namespace folioport::itemview
