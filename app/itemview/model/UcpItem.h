#pragma once

#include <QVarLengthArray>
#include <span>

#include "app/itemview/model/Guarded.h"

namespace folioport::itemview {

class ItemList;
class UcpCollection;
class UcpEventDescription;

/// What a collection consists of. An item that dies while it's in a collection or in groups leaves them.
class UcpItem : public Guarded {
public:
    /// A list that holds the item.
    struct Place {
        ItemList* list;
        mutable int number;  ///< about where it is: see ItemList::indexOf
        int times;
    };

    UcpItem() = default;
    virtual ~UcpItem();

    UcpCollection* Collection() const { return collection_; }
    /// For the collection only.
    virtual void SetCollection(UcpCollection* collection) { collection_ = collection; }
    /// Tells the collection that the item looks different, or what else has changed.
    virtual void ItemChange(const UcpEventDescription* description = nullptr);
    /// -1 without a collection.
    int GetIndex() const;

    std::span<const Place> places() const { return {places_.data(), static_cast<std::size_t>(places_.size())}; }

private:
    friend class ItemList;

    UcpCollection* collection_ = nullptr;
    QVarLengthArray<Place, 2> places_;  // most often a collection and a group
};

}  // namespace folioport::itemview
