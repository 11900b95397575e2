#pragma once

#include "app/itemview/groups/UcpGroupedCollection.h"
#include "app/itemview/model/ItemList.h"

namespace folioport::itemview {

class UcpStandardGroups;

/// One ordered list of items, and the groups that they stand in.
class UcpStandardListCollection : public UcpGroupedCollection {
public:
    explicit UcpStandardListCollection(QObject* parent = nullptr);
    ~UcpStandardListCollection() override;

    UcpItem* GetFirstItem() override { return GetItem(0); }
    UcpItem* GetNextItem(UcpItem* item) override;
    int IndexOf(const UcpItem* item) override { return items_.indexOf(item); }
    UcpItem* GetItem(int index) override { return items_.at(index); }
    int GetCount() override { return items_.count(); }
    UcpGroups* GetGroups() override;

    // What can't be done isn't: a wrong index, or an item that already is in a collection.

    /// The index of the item, or -1.
    virtual int Add(UcpItem* item);
    virtual void Insert(int index, UcpItem* item);
    /// Takes the item out and hands it over, also when the collection owned it.
    virtual UcpItem* Extract(int index);
    virtual void Delete(int index);
    virtual void Move(int from, int to);
    virtual void Clear();
    /// Brings the items into another order; `order` has the present index of each. Selection and focus follow them.
    void SetOrder(const std::vector<int>& order);

protected:
    virtual std::unique_ptr<UcpStandardGroups> CreateGroups();

private:
    ItemList items_;
    std::unique_ptr<UcpStandardGroups> groups_;
};

}  // namespace folioport::itemview
