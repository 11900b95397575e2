#pragma once

#include "app/itemview/groups/UcpGroupedItemInfo.h"

namespace folioport::itemview {

class UcpSelectedItems;
class UcpSelectedItemsGrouped;

/// A selection that is addressed by positions also where there are no groups: an item's is then (index, 0). Every
/// change raises handlers, which may destroy the selection and its view.
class PositionSelection {
public:
    PositionSelection(UcpSelectedItems* selection, bool inGroups);

    bool multiSelect() const;
    UcpGroupedItemInfo focused() const;
    void setFocused(UcpGroupedItemInfo position);
    /// Where a range begins.
    UcpGroupedItemInfo anchor() const;
    void setAnchor(UcpGroupedItemInfo position);

    bool isEmpty() const;
    bool isSelected(UcpGroupedItemInfo position) const;
    bool isOnlySelected(UcpGroupedItemInfo position) const;
    void select(UcpGroupedItemInfo position);
    void deselect(UcpGroupedItemInfo position);
    void clear();

private:
    UcpSelectedItems* items_;
    UcpSelectedItemsGrouped* grouped_;  // null without groups
};

}  // namespace folioport::itemview
