/*
 * Keeps the selected positions in the groups in step with the selected items of the base class. An
 * item takes its positions with it, while a position takes its item along only when it is the
 * first one selected or the last one deselected. Select, Deselect and SelectAll work on the
 * selection that groupedKeeper() finds: its lists are changed, the changes are noted, and
 * sendNotices() comes last. The focus and the anchor are fields of this object, and follow() moves
 * them together with the selected positions when items or groups change place.
 */
#include "app/itemview/groups/UcpSelectedItemsGrouped.h"

#include "app/itemview/groups/UcpGroup.h"
#include "app/itemview/groups/UcpGroupEventDesc.h"
#include "app/itemview/groups/UcpGroupedCollection.h"
#include "app/itemview/groups/UcpGroups.h"
#include "app/itemview/groups/UcpGroupsEventDesc.h"
#include "app/itemview/model/followIndex.h"

namespace folioport::itemview {

using enum UcpSelectionChangeKind;
using GroupedNotice = UcpSelectionChangeEventDescGrouped;

UcpGroupedCollection* UcpSelectedItemsGrouped::GetGroupedCollection() const {
    return dynamic_cast<UcpGroupedCollection*>(collection());
}

// Null also when this selection's own collection has no groups, whatever the keeper is. A caller
// that gets a keeper can therefore use GetGroupedCollection() without another check.
UcpSelectedItemsGrouped* UcpSelectedItemsGrouped::groupedKeeper() const {
    return GetGroupedCollection() ? dynamic_cast<UcpSelectedItemsGrouped*>(keeper()) : nullptr;
}

// Only a grouped source has positions to hand over. The grouped focus and the anchor aren't copied
// here.
void UcpSelectedItemsGrouped::copyFrom(const UcpSelectedItems& other) {
    UcpSelectedItems::copyFrom(other);
    if (const auto* grouped = dynamic_cast<const UcpSelectedItemsGrouped*>(&other))
        selectedGrouped_ = grouped->selectedGrouped_;
}

// The base class selects the item first, then each of its positions follows. A position that was
// already selected gives no second notice, because add() reports whether it was new.
void UcpSelectedItemsGrouped::selectItem(int index) {
    UcpSelectedItems::selectItem(index);
    UcpGroupedCollection* items = GetGroupedCollection();
    if (!items) return;
    for (const UcpGroupedItemInfo position : items->positionsOf(items->GetItem(index)))
        if (selectedGrouped_.add(position)) note(GroupedNotice(position, sckSelect));
}

void UcpSelectedItemsGrouped::deselectItem(int index) {
    UcpSelectedItems::deselectItem(index);
    UcpGroupedCollection* items = GetGroupedCollection();
    if (!items) return;
    for (const UcpGroupedItemInfo position : items->positionsOf(items->GetItem(index)))
        if (selectedGrouped_.remove(position)) note(GroupedNotice(position, sckDeselect));
}

void UcpSelectedItemsGrouped::Select(UcpGroupedItemInfo position) {
    if (auto* selection = groupedKeeper()) {
        selection->selectPosition(position);
        selection->sendNotices();
    }
}

// Works on the keeper itself, so Select() has to find that first. Nothing is sent here, only
// noted.
void UcpSelectedItemsGrouped::selectPosition(UcpGroupedItemInfo position) {
    const int index = GetGroupedCollection()->TranslateIndexToGlobal(position);
    if (index < 0 || selectedGrouped_.contains(position)) return;
    // In single selection the old selection goes only if the item is new. Another position of the
    // selected item is added to the first, so one item can still have several selected positions.
    // Positions are cleared before items, since the last position of an item takes the item with
    // it; the second loop then gets the items that had no position.
    if (!multiSelect_ && !selected_.contains({index, 0})) {
        while (selectedGrouped_.count()) deselectPosition(selectedGrouped_.at(selectedGrouped_.count() - 1));
        while (selected_.count()) deselectItem(selected_.at(0).ItemIndex);
    }
    selectedGrouped_.add(position);
    note(GroupedNotice(position, sckSelect));
    if (selected_.add({index, 0})) note(UcpSelectionChangeEventDesc(index, sckSelect));
}

void UcpSelectedItemsGrouped::Deselect(UcpGroupedItemInfo position) {
    if (auto* selection = groupedKeeper()) {
        selection->deselectPosition(position);
        selection->sendNotices();
    }
}

// With an item at (1, 0) and (0, 2), both selected, removing (1, 0) finds (0, 2) still there and
// leaves the item selected. Removing (0, 2) as well finds no other and deselects the item.
void UcpSelectedItemsGrouped::deselectPosition(UcpGroupedItemInfo position) {
    if (!selectedGrouped_.remove(position)) return;
    note(GroupedNotice(position, sckDeselect));
    UcpGroupedCollection* items = GetGroupedCollection();
    const int index = items->TranslateIndexToGlobal(position);
    for (const UcpGroupedItemInfo other : items->positionsOf(items->GetItem(index)))
        if (selectedGrouped_.contains(other)) return;
    // The base version is enough, as no position of the item is left to remove.
    UcpSelectedItems::deselectItem(index);
}

bool UcpSelectedItemsGrouped::IsSelected(UcpGroupedItemInfo position) const {
    const auto* selection = groupedKeeper();
    return selection && selection->selectedGrouped_.contains(position);
}

void UcpSelectedItemsGrouped::SelectAll(bool skipCollapsed) {
    if (auto* selection = groupedKeeper()) {
        selection->selectAllPositions(skipCollapsed);
        selection->sendNotices();
    } else {
        UcpSelectedItems::SelectAll();
    }
}

// The base class selects the items, whatever group they are in. An item that stands only in a
// hidden or skipped group is thus selected without a position.
void UcpSelectedItemsGrouped::selectAllPositions(bool skipCollapsed) {
    UcpSelectedItems::selectAllItems();
    UcpGroupedCollection* items = GetGroupedCollection();
    if (!multiSelect_ || !items) return;
    // The list is built anew, so the positions end up in group order, and one notice stands for
    // all of them. The loop ends at the null that GetItem() gives past the last group.
    selectedGrouped_.clear();
    for (int index = 0; const UcpGroup* group = items->GetGroups()->GetItem(index); ++index) {
        if (!group->Visible() || (skipCollapsed && !group->Expanded())) continue;
        for (int item = 0, count = group->GetItemsCount(); item < count; ++item) selectedGrouped_.add({item, index});
    }
    note(GroupedNotice({}, sckSelectAll));
}

// Both lists are checked, since items can be selected without positions. When both are empty, no
// notice is noted.
void UcpSelectedItemsGrouped::clearItems() {
    if (!selected_.count() && !selectedGrouped_.count()) return;
    selected_.clear();
    note(UcpSelectionChangeEventDesc(-1, sckClear));
    selectedGrouped_.clear();
    note(GroupedNotice({}, sckClear));
}

// Deselecting from the end leaves the position that was selected first, not the lowest one.
void UcpSelectedItemsGrouped::keepFirstItem() {
    while (selectedGrouped_.count() > 1) deselectPosition(selectedGrouped_.at(selectedGrouped_.count() - 1));
    if (!selectedGrouped_.count()) return UcpSelectedItems::keepFirstItem();
    // Items that are in no group are selected without a position.
    const int first = GetGroupedCollection()->TranslateIndexToGlobal(selectedGrouped_.at(0));
    // Runs backwards because each deselected item leaves the list that is being walked.
    for (int place = selected_.count(); place-- > 0;)
        if (const int index = selected_.at(place).ItemIndex; index != first) UcpSelectedItems::deselectItem(index);
}

int UcpSelectedItemsGrouped::GetCountGrouped() const {
    const auto* selection = groupedKeeper();
    return selection ? selection->selectedGrouped_.count() : 0;
}

UcpGroupedItemInfo UcpSelectedItemsGrouped::GetItemIndexGrouped(int place) const {
    const auto* selection = groupedKeeper();
    return selection ? selection->selectedGrouped_.at(place) : UcpGroupedItemInfo();
}

UcpItem* UcpSelectedItemsGrouped::GetItemGrouped(int place) const {
    UcpGroupedCollection* items = GetGroupedCollection();
    return items ? items->GetItem(items->TranslateIndexToGlobal(GetItemIndexGrouped(place))) : nullptr;
}

// The lowest position by group and item, which can differ from place 0: that is the one selected
// first.
UcpItem* UcpSelectedItemsGrouped::GetFirstSelectedItemGrouped() const {
    UcpGroupedCollection* items = GetGroupedCollection();
    const auto* selection = groupedKeeper();
    return selection ? items->GetItem(items->TranslateIndexToGlobal(selection->selectedGrouped_.lowest())) : nullptr;
}

int UcpSelectedItemsGrouped::Find(UcpGroupedItemInfo position) const {
    return keeper() == this ? selectedGrouped_.find(position) : -1;
}

// Only the position goes. Its item stays in `selected_`, even if this was its last position.
void UcpSelectedItemsGrouped::RemoveGroupedAt(int place) {
    if (keeper() == this) selectedGrouped_.remove(selectedGrouped_.at(place));
}

// An item focused by its index gets the position that TranslateIndexToGroup() gives. The notice is
// left out if the grouped focus is already there.
void UcpSelectedItemsGrouped::focusItem(int index) {
    UcpSelectedItems::focusItem(index);
    UcpGroupedCollection* items = GetGroupedCollection();
    const UcpGroupedItemInfo position = items ? items->TranslateIndexToGroup(index) : UcpGroupedItemInfo();
    if (position == focusedItemIndexGrouped_) return;
    focusedItemIndexGrouped_ = position;
    note(GroupedNotice(position, sckFocus));
}

// A position that leads to no item is refused, except (-1, -1), which takes the focus away.
void UcpSelectedItemsGrouped::SetFocusedItemIndexGrouped(UcpGroupedItemInfo position) {
    if (IsDispatcher() || position == focusedItemIndexGrouped_) return;
    UcpGroupedCollection* items = GetGroupedCollection();
    const int index = items ? items->TranslateIndexToGlobal(position) : -1;
    if (index < 0 && position != UcpGroupedItemInfo()) return;
    focusedItemIndexGrouped_ = position;
    note(GroupedNotice(position, sckFocus));
    // Calls the base version on purpose: the override would put the grouped focus on the item's
    // first position instead of the one asked for. Between two positions of the same item the
    // index stays equal, and only the grouped notice is noted.
    if (index != focusedItemIndex_) UcpSelectedItems::focusItem(index);
    sendNotices();
}

// The base class gets the event first, and what it handles ends here. Otherwise only changes of
// items in a group or of the list of groups matter. Indexes are adjusted without any notice, since
// the same items stay meant.
bool UcpSelectedItemsGrouped::follow(const UcpEventDescription& description) {
    if (UcpSelectedItems::follow(description)) return true;
    constexpr UcpGroupedItemInfo none;
    if (selectedGrouped_.count() == 0 && focusedItemIndexGrouped_ == none && groupedSelectionAnchor_ == none)
        return false;
    const auto* items = dynamic_cast<const UcpGroupEventDesc*>(&description);
    const auto* groups = items ? nullptr : dynamic_cast<const UcpGroupsEventDesc*>(&description);
    if (!items && !groups) return false;
    for (UcpGroupedItemInfo* position : {&focusedItemIndexGrouped_, &groupedSelectionAnchor_}) {
        if (groups) position->GroupIndex = followIndex(position->GroupIndex, groups->OldIndex, groups->NewIndex);
        // An item change concerns only positions in the group where it happened.
        if (items && position->GroupIndex == items->GroupIndex)
            position->ItemIndex = followIndex(position->ItemIndex, items->OldIndex, items->NewIndex);
        // If either index is lost, the whole position is reset, so that no half-valid pair
        // remains.
        if (position->GroupIndex < 0 || position->ItemIndex < 0) *position = {};
    }
    if (items)
        selectedGrouped_.followItem(items->GroupIndex, items->OldIndex, items->NewIndex);
    else
        selectedGrouped_.followGroup(groups->OldIndex, groups->NewIndex);
    return true;
}

// Positions of the former collection mean nothing in the new one, so focus and anchor start at
// (-1, -1).
void UcpSelectedItemsGrouped::OnCollectionConnected() {
    focusedItemIndexGrouped_ = groupedSelectionAnchor_ = {};
    UcpSelectedItems::OnCollectionConnected();
}

}  // namespace folioport::itemview
