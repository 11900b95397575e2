/*
 * Links a column to its owner, which knows its index and the least width, hears of its changes and
 * is left when the column is destroyed.
 */
#include "app/itemview/columns/UcpColumn.h"

#include <algorithm>

#include "app/itemview/columns/UcpColumns.h"

namespace folioport::itemview {

UcpColumn::~UcpColumn() {
    // The false keeps the owner from deleting this column again.
    if (owner_) owner_->remove(GetIndex(), false);
}

int UcpColumn::GetIndex() const { return owner_ ? owner_->IndexOf(this) : -1; }

void UcpColumn::SetWidth(int width) {
    if (width >= 1) set(width_, owner_ ? std::max(width, owner_->MinColumnWidth()) : width, UcpChangeKind::ColumnWidth);
}

void UcpColumn::ColumnChanged(const UcpEventDescription* description) {
    if (owner_) owner_->ColumnChanged(description);
}

}  // namespace folioport::itemview
