#pragma once

namespace folioport::itemview {

class UcpEventDescription;
class UcpGroups;
class UcpItem;

/// Items of a collection under one header. A group keeps them in an ItemList, so that they know where they stand.
class UcpGroup {
public:
    explicit UcpGroup(UcpGroups* groups) : groups_(groups) {}
    virtual ~UcpGroup();
    UcpGroup(const UcpGroup&) = delete;
    UcpGroup& operator=(const UcpGroup&) = delete;

    /// The list that the group belongs to; it may be null.
    UcpGroups* Groups() const { return groups_; }
    void SetGroups(UcpGroups* groups) { groups_ = groups; }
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
    /// -1 without a list.
    virtual int GetIndex() const;

    virtual void GroupChanged(const UcpEventDescription* description);
    /// The item leaves the collection.
    virtual void OnCollectionRemoveItem(UcpItem* /*item*/) {}

private:
    friend class UcpStandardGroups;

    UcpGroups* groups_;
    bool expanded_ = true;
    bool visible_ = true;
    mutable int lastIndex_ = 0;  // where its list last found it
};

}  // namespace folioport::itemview
