/*
 * Passes each call on to a single selection object, by whole position when groups are in use and
 * by plain item index otherwise. The two pointers name the same object; a non-null `grouped_` is
 * what picks the grouped branch, except in `clear`, which takes the same way in both modes.
 */
#include "app/itemview/views/PositionSelection.h"

#include "app/itemview/groups/UcpSelectedItemsGrouped.h"

namespace folioport::itemview {
namespace {

// A negative index becomes the default position, not (index, 0): 3 gives (3, 0), while -1 gives
// `UcpGroupedItemInfo()`.
UcpGroupedItemInfo positionOf(int index) { return index < 0 ? UcpGroupedItemInfo() : UcpGroupedItemInfo(index, 0); }

}  // namespace

// The cast also yields null for a selection of another kind, so even with `inGroups` set the calls
// then go by index and the group of a position is ignored.
PositionSelection::PositionSelection(UcpSelectedItems* selection, bool inGroups)
    : items_(selection), grouped_(inGroups ? dynamic_cast<UcpSelectedItemsGrouped*>(selection) : nullptr) {}

bool PositionSelection::multiSelect() const { return items_->GetMultiSelect(); }

UcpGroupedItemInfo PositionSelection::focused() const {
    return grouped_ ? grouped_->FocusedItemIndexGrouped() : positionOf(items_->FocusedItemIndex());
}

void PositionSelection::setFocused(UcpGroupedItemInfo position) {
    grouped_ ? grouped_->SetFocusedItemIndexGrouped(position) : items_->SetFocusedItemIndex(position.ItemIndex);
}

UcpGroupedItemInfo PositionSelection::anchor() const {
    return grouped_ ? grouped_->GroupedSelectionAnchor() : positionOf(items_->SelectionAnchor());
}

void PositionSelection::setAnchor(UcpGroupedItemInfo position) {
    grouped_ ? grouped_->SetGroupedSelectionAnchor(position) : items_->SetSelectionAnchor(position.ItemIndex);
}

bool PositionSelection::isEmpty() const { return (grouped_ ? grouped_->GetCountGrouped() : items_->GetCount()) == 0; }

bool PositionSelection::isSelected(UcpGroupedItemInfo position) const {
    return grouped_ ? grouped_->IsSelected(position) : items_->IsSelected(position.ItemIndex);
}

// A count of 1 together with `position` being selected leaves no room for another item.
bool PositionSelection::isOnlySelected(UcpGroupedItemInfo position) const {
    return (grouped_ ? grouped_->GetCountGrouped() : items_->GetCount()) == 1 && isSelected(position);
}

void PositionSelection::select(UcpGroupedItemInfo position) {
    grouped_ ? grouped_->Select(position) : items_->Select(position.ItemIndex);
}

void PositionSelection::deselect(UcpGroupedItemInfo position) {
    grouped_ ? grouped_->Deselect(position) : items_->Deselect(position.ItemIndex);
}

void PositionSelection::clear() { items_->Clear(); }

}  // namespace folioport::itemview
