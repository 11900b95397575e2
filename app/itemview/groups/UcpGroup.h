#pragma once

#include "app/itemview/model/Guarded.h"

namespace folioport::itemview {

class UcpEventDescription;
class UcpGroups;
class UcpItem;

/// Items of a collection under one header. A group keeps them in an ItemList, so that they know where they stand.
class UcpGroup : public Guarded {
public:
    UcpGroup() = default;
    virtual ~UcpGroup();

    /// The list that the group is in, or null.
    UcpGroups* Groups() const { return groups_; }
    bool Expanded() const { return expanded_; }
    virtual void SetExpanded(bool expanded);
    /// Header and items.
    bool Visible() const { return visible_; }
    virtual void SetVisible(bool visible);

    /// The first place of the item, or -1.
    virtual int IndexOf(const UcpItem* item) const = 0;
    virtual int GetItemsCount() const = 0;
    /// Null outside the group.
    virtual UcpItem* GetItem(int index) const = 0;
    virtual void Clear() = 0;
    /// -1 without a list.
    virtual int GetIndex() const;

    /// Tells the list.
    virtual void GroupChanged(const UcpEventDescription* description);
    /// The item leaves the collection.
    virtual void OnCollectionRemoveItem(UcpItem* /*item*/) {}

private:
    friend class UcpStandardGroups;

    UcpGroups* groups_ = nullptr;
    bool expanded_ = true;
    bool visible_ = true;
    mutable int lastIndex_ = -1;  // where its list last found it
};

}  // namespace folioport::itemview
