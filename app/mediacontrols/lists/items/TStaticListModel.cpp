/*
 * Keeps the items as rows for Qt's views. A row may hold a null pointer until GetItem makes its
 * item and stores it through fetched, which is why data asks the view and doesn't read items_
 * itself.
 */
#include "app/mediacontrols/lists/items/TStaticListModel.h"

#include <iterator>
#include <utility>

#include "app/mediacontrols/lists/items/TStaticListView.h"
#include "app/mediacontrols/timeline/items/KeepDeleted.h"

namespace folioport::mediacontrols {

TStaticListModel::TStaticListModel(TStaticListView& view) : QAbstractListModel(&view), view_(view) {}

void TStaticListModel::insert(int index, Items items) {
    if (items.empty()) return;
    // Qt counts the last row in: three items at index 2 are rows 2 to 4. No items would put the
    // last row before the first, hence the early return.
    beginInsertRows({}, index, index + static_cast<int>(items.size()) - 1);
    items_.insert(items_.begin() + index, std::make_move_iterator(items.begin()), std::make_move_iterator(items.end()));
    endInsertRows();
}

void TStaticListModel::remove(int index, int count) {
    if (count <= 0) return;
    beginRemoveRows({}, index, index + count - 1);
    const auto first = items_.begin() + index, last = first + count;
    // The removed items outlive endRemoveRows, so none is released before the views know that the
    // rows are gone.
    Items removed(std::make_move_iterator(first), std::make_move_iterator(last));
    items_.erase(first, last);
    endRemoveRows();
    for (auto& item : removed) KeepDeleted::release(std::move(item));
}

void TStaticListModel::fetched(int index, std::shared_ptr<TStaticListItem> item) {
    // The row exists already, so no signal is sent. The index must be in range.
    items_[static_cast<std::size_t>(index)] = std::move(item);
}

int TStaticListModel::rowCount(const QModelIndex& parent) const {
    return parent.isValid() ? 0 : static_cast<int>(items_.size());
}

// For those who find an item by typing, or hear it read aloud.
QVariant TStaticListModel::data(const QModelIndex& index, int role) const {
    const TStaticListItem* item = role == Qt::DisplayRole ? view_.GetItem(index.row()) : nullptr;
    return item ? item->Caption() : QVariant();
}

}  // namespace folioport::mediacontrols
