/*
 * Ties an item to its collection, which it tells of changes, and to the lists that it leaves when
 * it dies.
 */
#include "app/itemview/model/UcpItem.h"

#include "app/itemview/model/ItemList.h"
#include "app/itemview/model/UcpCollection.h"
#include "app/itemview/model/UcpItemChangeEventDesc.h"

namespace folioport::itemview {

UcpItem::~UcpItem() {
    // Must come first: drop_ may run handlers, and guards should already show the item as gone.
    expire();
    while (!places_.isEmpty()) {
        const ItemList& list = *places_.back().list;
        // Each call has to remove one place, or the loop won't end.
        list.drop_(list.indexOf(this));
    }
}

void UcpItem::ItemChange(const UcpEventDescription* description) {
    if (!collection_) return;
    const UcpItemChangeEventDesc change(this);
    collection_->CollectionChange(description ? description : &change);
}

int UcpItem::GetIndex() const { return collection_ ? collection_->IndexOf(this) : -1; }

}  // namespace folioport::itemview
