#pragma once

#include "app/itemview/model/UcpSelectedItems.h"

namespace folioport::itemview {

class UcpGroupedCollection;

/// A selection that also knows which positions in the groups are selected. An item has several positions when it stands
/// in several groups: it is selected as long as one of them is. Without a grouped collection it is a plain selection.
class UcpSelectedItemsGrouped : public UcpSelectedItems {
public:
    using UcpSelectedItems::UcpSelectedItems;

    using UcpSelectedItems::Deselect;  // an item with all its positions
    using UcpSelectedItems::Find;
    using UcpSelectedItems::IsSelected;
    using UcpSelectedItems::Select;  // an item with all its positions

    /// The item, but only this position of it. Nothing for a position that doesn't exist.
    void Select(UcpGroupedItemInfo position);
    /// The item too, when no other position of it is selected.
    void Deselect(UcpGroupedItemInfo position);
    bool IsSelected(UcpGroupedItemInfo position) const;
    /// All items, and all positions but those of hidden groups and, if wished, of collapsed ones.
    void SelectAll(bool skipCollapsed = false);

    int GetCountGrouped() const;
    /// The selected positions in the order of their selection; (-1, -1) or null outside 0 to GetCountGrouped() - 1.
    UcpGroupedItemInfo GetItemIndexGrouped(int place) const;
    UcpItem* GetItemGrouped(int place) const;
    /// The item of the first selected position by group and item.
    UcpItem* GetFirstSelectedItemGrouped() const;
    /// The place of a position in the order of selection; -1 when it isn't selected, and always in global mode.
    int Find(UcpGroupedItemInfo position) const;
    /// Deselects without telling anybody.
    void RemoveGroupedAt(int place);

    UcpGroupedItemInfo FocusedItemIndexGrouped() const { return focusedItemIndexGrouped_; }
    /// The item gets the focus too, as the first position does of an item that gets it.
    void SetFocusedItemIndexGrouped(UcpGroupedItemInfo position);
    /// Where a range selection starts. It follows its item as the focus does; nobody is told.
    UcpGroupedItemInfo GroupedSelectionAnchor() const { return groupedSelectionAnchor_; }
    void SetGroupedSelectionAnchor(UcpGroupedItemInfo position) { groupedSelectionAnchor_ = position; }

    /// The collection, if it has groups.
    UcpGroupedCollection* GetGroupedCollection() const;

    bool follow(const UcpEventDescription& description) override;
    void OnCollectionConnected() override;

protected:
    void selectItem(int index) override;
    void deselectItem(int index) override;
    void selectAllItems() override { selectAllPositions(false); }
    void clearItems() override;
    void keepFirstItem() override;
    void focusItem(int index) override;
    void copyFrom(const UcpSelectedItems& other) override;

private:
    void selectPosition(UcpGroupedItemInfo position);
    void deselectPosition(UcpGroupedItemInfo position);
    void selectAllPositions(bool skipCollapsed);
    /// The selection that keeps the positions; null when there is none.
    UcpSelectedItemsGrouped* groupedKeeper() const;

    SelectedPositions selectedGrouped_;
    UcpGroupedItemInfo focusedItemIndexGrouped_;
    UcpGroupedItemInfo groupedSelectionAnchor_;
};

}  // namespace folioport::itemview
