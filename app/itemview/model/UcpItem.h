#pragma once

#include <QVarLengthArray>
#include <memory>
#include <span>

namespace folioport::itemview {

class ItemList;
class UcpCollection;
class UcpEventDescription;

/// What a collection consists of. An item that dies while it's in a collection or in groups leaves them.
class UcpItem {
public:
    /// A list that holds the item.
    struct Place {
        ItemList* list;
        int index;  ///< where it was when somebody last asked; other items may have come and gone since
        int times;
    };

    UcpItem() = default;
    virtual ~UcpItem();
    UcpItem(const UcpItem&) = delete;
    UcpItem& operator=(const UcpItem&) = delete;

    UcpCollection* Collection() const { return collection_; }
    /// For the collection only.
    virtual void SetCollection(UcpCollection* collection) { collection_ = collection; }
    /// Tells the collection that the item looks different, or what else has changed.
    virtual void ItemChange(const UcpEventDescription* description = nullptr);
    /// -1 without a collection.
    int GetIndex() const;

    /// Expires with the item. Don't lock it, only ask whether it has expired.
    std::weak_ptr<void> guard() const;

    std::span<const Place> places() const { return {places_.data(), static_cast<std::size_t>(places_.size())}; }

private:
    friend class ItemList;

    UcpCollection* collection_ = nullptr;
    mutable std::shared_ptr<void> guard_;
    QVarLengthArray<Place, 1> places_;
};

}  // namespace folioport::itemview
