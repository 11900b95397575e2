#pragma once

#include "app/itemview/model/UcpSelectedItems.h"

namespace folioport::itemview {

class UcpGroupedCollection;

/// A selection that also knows which positions in the groups are selected. An item has several positions when it stands
/// in several groups: it is selected as long as one of them is. Without a grouped collection it is a plain selection.
class UcpSelectedItemsGrouped : public UcpSelectedItems {
public:
    using UcpSelectedItems::UcpSelectedItems;

    void SetGlobal(bool global) override;
    void SetMultiSelect(bool multiSelect) override;

    /// The item's first position gets the focus too.
    void SetFocusedItemIndex(int index) override;
    UcpGroupedItemInfo FocusedItemIndexGrouped() const { return focusedGrouped_; }
    /// The item gets the focus too.
    virtual void SetFocusedItemIndexGrouped(UcpGroupedItemInfo position);
    /// Where a range selection begins. It follows its item as the focus does; nobody is told.
    UcpGroupedItemInfo GroupedSelectionAnchor() const { return groupedSelectionAnchor_; }
    void SetGroupedSelectionAnchor(UcpGroupedItemInfo position) { groupedSelectionAnchor_ = position; }

    /// The item and all its positions.
    void Select(int index) override;
    void Deselect(int index) override;
    using UcpSelectedItems::IsSelected;
    /// The item, but only this position of it.
    virtual void Select(UcpGroupedItemInfo position);
    /// The item too, when no other position of it is selected.
    virtual void Deselect(UcpGroupedItemInfo position);
    virtual bool IsSelected(UcpGroupedItemInfo position) const;
    void SelectAll() override { SelectAll(false); }
    /// All items, and all positions but those of hidden groups and, if wished, of collapsed ones.
    virtual void SelectAll(bool skipCollapsed);
    void Clear() override;

    /// The selected positions in the order of their selection; (-1, -1) or null outside 0 to GetCountGrouped() - 1.
    virtual UcpGroupedItemInfo GetItemIndexGrouped(int place) const;
    virtual UcpItem* GetItemGrouped(int place) const;
    virtual int GetCountGrouped() const;
    /// The item of the first selected position by group and item.
    virtual UcpItem* GetFirstSelectedItemGrouped() const;
    using UcpSelectedItems::Find;
    /// The place of a position in the order of selection; -1 when it isn't selected, and always in global mode.
    virtual int Find(UcpGroupedItemInfo position) const;
    /// Deselects without telling anybody.
    virtual void RemoveGroupedAt(int place);

    UcpGroupedCollection* GetGroupedCollection() const;
    void OnCollectionConnected() override;
    void follow(const UcpEventDescription& description) override;

private:
    UcpSelectedItemsGrouped* sharedGrouped() const;

    SelectedPositions selectedGrouped_;
    UcpGroupedItemInfo focusedGrouped_;
    UcpGroupedItemInfo groupedSelectionAnchor_;
};

}  // namespace folioport::itemview
