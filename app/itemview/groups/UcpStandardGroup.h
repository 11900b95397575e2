#pragma once

#include <QString>

#include "app/itemview/groups/UcpGroup.h"
#include "app/itemview/model/ItemList.h"

namespace folioport::itemview {

class UcpStandardGroups;

/// A group with a caption. It doesn't own its items.
class UcpStandardGroup : public UcpGroup {
public:
    /// The group still has to be added to the list.
    explicit UcpStandardGroup(UcpStandardGroups* groups);
    ~UcpStandardGroup() override;

    const QString& Caption() const { return caption_; }
    virtual void SetCaption(const QString& caption);

    int IndexOf(const UcpItem* item) const override { return items_.indexOf(item); }
    int GetItemsCount() const override { return items_.count(); }
    UcpItem* GetItem(int index) const override { return items_.at(index); }

    // Nothing happens for a wrong index.
    int Add(UcpItem* item);
    void Insert(int index, UcpItem* item);
    void Delete(int index);
    void Move(int from, int to);
    void Clear();

    void OnCollectionRemoveItem(UcpItem* item) override;

private:
    QString caption_;
    ItemList items_;
};

}  // namespace folioport::itemview
