/*
 * Keeps a caption and a list of items, and reports each change through GroupChanged(). The list is
 * changed first, so that listeners find the new state.
 */
#include "app/itemview/groups/UcpStandardGroup.h"

#include "app/itemview/groups/UcpGroupEventDesc.h"

namespace folioport::itemview {

// An old index of -1 means an insertion, a new index of -1 a removal.
void UcpStandardGroup::itemsChanged(int oldIndex, int newIndex) {
    const UcpGroupEventDesc change(GetIndex(), oldIndex, newIndex);
    GroupChanged(&change);
}

void UcpStandardGroup::SetCaption(const QString& caption) {
    if (caption == caption_) return;
    caption_ = caption;
    GroupChanged(nullptr);
}

int UcpStandardGroup::Add(UcpItem* item) {
    const int index = GetItemsCount();
    Insert(index, item);
    return item ? index : -1;
}

void UcpStandardGroup::Insert(int index, UcpItem* item) {
    if (!item || index < 0 || index > GetItemsCount()) return;
    items_.insert(index, item);
    itemsChanged(-1, index);
}

void UcpStandardGroup::Delete(int index) {
    if (!GetItem(index)) return;
    items_.take(index);
    itemsChanged(index, -1);
}

void UcpStandardGroup::Move(int from, int to) {
    if (!GetItem(from) || !GetItem(to)) return;
    items_.move(from, to);
    itemsChanged(from, to);
}

// A listener may destroy the group during Delete(), so the guard is asked before the group is
// touched again.
void UcpStandardGroup::Clear() {
    const auto self = guard();
    while (!self.expired() && GetItemsCount()) Delete(0);
}

// The item can stand in the group more than once, hence the loop.
void UcpStandardGroup::OnCollectionRemoveItem(UcpItem* item) {
    const auto self = guard();
    while (!self.expired() && IndexOf(item) >= 0) Delete(IndexOf(item));
}

}  // namespace folioport::itemview
