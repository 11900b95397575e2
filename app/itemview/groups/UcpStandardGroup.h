#pragma once

#include <QString>

#include "app/itemview/groups/UcpGroup.h"
#include "app/itemview/model/ItemList.h"

namespace folioport::itemview {

/// A group with a caption. It doesn't own its items.
class UcpStandardGroup : public UcpGroup {
public:
    explicit UcpStandardGroup(const QString& caption = {})
        : caption_(caption), items_([this](int index) { Delete(index); }, this) {}

    const QString& Caption() const { return caption_; }
    virtual void SetCaption(const QString& caption);

    int IndexOf(const UcpItem* item) const override { return items_.indexOf(item); }
    int GetItemsCount() const override { return items_.count(); }
    UcpItem* GetItem(int index) const override { return items_.at(index); }

    // Nothing happens for a wrong index.

    /// The index of the item.
    int Add(UcpItem* item);
    void Insert(int index, UcpItem* item);
    void Delete(int index);
    void Move(int from, int to);
    void Clear() override;

    void OnCollectionRemoveItem(UcpItem* item) override;

private:
    void itemsChanged(int oldIndex, int newIndex);

    QString caption_;
    ItemList items_;
};

}  // namespace folioport::itemview
