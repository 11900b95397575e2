#pragma once

#include <QAbstractListModel>
#include <memory>
#include <vector>

#include "app/mediacontrols/lists/items/TStaticListItem.h"

namespace folioport::mediacontrols {

/// The items of a list, as Qt's views take them. An item that nobody has asked for yet may be null.
class TStaticListModel : public QAbstractListModel {
public:
    using Items = std::vector<std::shared_ptr<TStaticListItem>>;

    explicit TStaticListModel(TStaticListView& view);

    const Items& items() const { return items_; }
    void insert(int index, Items items);
    void remove(int index, int count);
    void fetched(int index, std::shared_ptr<TStaticListItem> item);

    int rowCount(const QModelIndex& parent = {}) const override;
    QVariant data(const QModelIndex& index, int role) const override;

private:
    TStaticListView& view_;
    Items items_;
};

}  // namespace folioport::mediacontrols
