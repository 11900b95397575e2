#pragma once

#include <QObject>
#include <functional>
#include <memory>
#include <vector>

namespace folioport::itemview {

class UcpContainer;
class UcpEventDescription;
class UcpItem;
class UcpSelectedItems;

/// An ordered source of items, with a selection that its views may share. Each change is told at once: to the
/// selection, to the containers in the order of their coming, then to OnCollectionChange.
class UcpCollection : public QObject {
public:
    using Handler = std::function<void(UcpCollection* sender, const UcpEventDescription* description)>;

    explicit UcpCollection(QObject* parent = nullptr);
    ~UcpCollection() override;

    Handler OnSelectionChange;
    Handler OnCollectionChange;

    virtual UcpItem* GetFirstItem() = 0;
    /// Null after the last item, and for one that isn't in the collection.
    virtual UcpItem* GetNextItem(UcpItem* item) = 0;
    /// -1 when it isn't in the collection.
    virtual int IndexOf(const UcpItem* item) = 0;
    /// Null outside 0 to GetCount() - 1.
    virtual UcpItem* GetItem(int index) = 0;
    virtual int GetCount() = 0;

    /// Whether the collection owns its items: whoever leaves it by `Delete`, or is in it at its end, is destroyed.
    bool AllowItemsDestroying() const { return allowItemsDestroying_; }
    void SetAllowItemsDestroying(bool allow) { allowItemsDestroying_ = allow; }

    /// The collection's own selection, which all views in global mode share.
    UcpSelectedItems* GetSelectedItems();

    void AttachContainer(UcpContainer* container);
    void DetachContainer(UcpContainer* container);
    void DetachAllContainers();
    int IndexOfContainer(const UcpContainer* container) const;
    UcpContainer* GetContainer(int index) const;
    int GetContainerCount() const { return static_cast<int>(containers_.size()); }
    /// Leaves out those that an earlier call has destroyed or detached.
    void forEachContainer(const std::function<void(UcpContainer&)>& call);

    /// Between the two, changes are still told one by one, but views lay out only at the end. They may be nested.
    void BeginUpdate();
    void EndUpdate();
    bool IsCollectionUpdating() const { return updateCount_ > 0; }

    virtual void CollectionBeginUpdate();
    virtual void CollectionEndUpdate();
    /// Tells everybody about a change that has taken place. The collection may be gone afterwards.
    virtual void CollectionChange(const UcpEventDescription* description);
    /// Raises OnSelectionChange.
    virtual void OnSelectionChanged(const UcpEventDescription* description);
    /// The view of the container has come to rest, or has begun to move again.
    virtual void OnViewIdle(UcpContainer* /*container*/) {}
    virtual void OnViewIdleReset(UcpContainer* /*container*/) {}

protected:
    virtual std::unique_ptr<UcpSelectedItems> CreateSelectedItems();
    /// Makes the item one of this collection, unless it is already in one.
    bool SetItemCollection(UcpItem* item);
    void ClearItemCollection(UcpItem* item);
    /// Before all items go, so that selections needn't follow each of them.
    void resetSelections();

private:
    std::vector<UcpContainer*> containers_;
    std::unique_ptr<UcpSelectedItems> selectedItems_;
    int updateCount_ = 0;
    bool allowItemsDestroying_ = false;
};

}  // namespace folioport::itemview
