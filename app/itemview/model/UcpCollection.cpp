/*
 * Passes changes and the start and end of updates on to the collection's selection, the attached
 * containers and the event handlers, while derived classes hold the items. Those who are told may
 * detach containers or destroy the collection. So forEachContainer walks a copy of the list, and
 * CollectionChange, EndUpdate and resetSelections ask a QPointer before they use the collection
 * again.
 */
#include "app/itemview/model/UcpCollection.h"

#include <QPointer>
#include <QVarLengthArray>
#include <algorithm>

#include "app/itemview/container/UcpContainer.h"
#include "app/itemview/container/UcpView.h"
#include "app/itemview/container/raiseEvent.h"
#include "app/itemview/model/UcpItem.h"
#include "app/itemview/model/UcpSelectedItems.h"

namespace folioport::itemview {

UcpCollection::UcpCollection(QObject* parent) : QObject(parent) {}

// The derived part is already gone here, so a container mustn't ask for items while it is being
// detached.
UcpCollection::~UcpCollection() { DetachAllContainers(); }

UcpSelectedItems* UcpCollection::GetSelectedItems() {
    // Made on first use, when the virtual call reaches an override, which it wouldn't from the
    // constructor. Until then the other methods find null and skip it.
    if (!selectedItems_) selectedItems_ = CreateSelectedItems();
    return selectedItems_.get();
}

std::unique_ptr<UcpSelectedItems> UcpCollection::CreateSelectedItems() {
    return std::make_unique<UcpSelectedItems>(this);
}

void UcpCollection::AttachContainer(UcpContainer* container) {
    if (!container || IndexOfContainer(container) >= 0) return;
    containers_.push_back(container);
    container->SetCollection(this);
}

void UcpCollection::DetachContainer(UcpContainer* container) {
    // The container is off the list before it is told, so a second call for it from there does
    // nothing. DetachAllContainers also relies on this to come to an end.
    if (std::erase(containers_, container)) container->SetCollection(nullptr);
}

void UcpCollection::DetachAllContainers() {
    while (!containers_.empty()) DetachContainer(containers_.front());
}

int UcpCollection::IndexOfContainer(const UcpContainer* container) const {
    const auto found = std::ranges::find(containers_, container);
    return found == containers_.end() ? -1 : static_cast<int>(found - containers_.begin());
}

UcpContainer* UcpCollection::GetContainer(int index) const {
    return index >= 0 && index < GetContainerCount() ? containers_[static_cast<std::size_t>(index)] : nullptr;
}

void UcpCollection::forEachContainer(const std::function<void(UcpContainer&)>& call) {
    // A container attached during the walk isn't called, and one that is destroyed turns null
    // here.
    const QVarLengthArray<QPointer<UcpContainer>, 4> containers(containers_.begin(), containers_.end());
    for (const QPointer<UcpContainer>& container : containers)
        if (container && container->Collection() == this) call(*container);
}

void UcpCollection::BeginUpdate() {
    // The count rises before anybody is told, so IsCollectionUpdating() is already true for them.
    // Nested calls only count.
    if (updateCount_++ == 0) CollectionBeginUpdate();
}

void UcpCollection::EndUpdate() {
    const QPointer<UcpCollection> self = this;
    // The count is still 1 while the end is told, so a BeginUpdate and EndUpdate pair made by a
    // receiver goes 1, 2, 1 and tells nothing again. Without a matching BeginUpdate the count is 0
    // and nothing happens.
    if (updateCount_ == 1) CollectionEndUpdate();
    if (self && updateCount_ > 0) --updateCount_;
}

void UcpCollection::CollectionBeginUpdate() {
    if (selectedItems_) selectedItems_->OnCollectionBeginUpdate();
    forEachContainer([](UcpContainer& container) { container.OnCollectionBeginUpdate(); });
}

void UcpCollection::CollectionEndUpdate() {
    if (selectedItems_) selectedItems_->OnCollectionEndUpdate();
    forEachContainer([](UcpContainer& container) { container.OnCollectionEndUpdate(); });
}

void UcpCollection::CollectionChange(const UcpEventDescription* description) {
    // A handler may change the collection again, or ask any of its views, so all selections go along before one speaks.
    if (description) {
        if (selectedItems_) selectedItems_->follow(*description);
        for (const UcpContainer* container : containers_)
            if (UcpView* view = container->View()) view->GetSelectedItems()->follow(*description);
    }

    // Each of the steps below may run handlers that destroy the collection, so it is asked for
    // anew before the next one.
    const QPointer<UcpCollection> self = this;
    if (selectedItems_) selectedItems_->OnCollectionChange(description);
    if (self) forEachContainer([&](UcpContainer& container) { container.OnCollectionChange(description); });
    if (self) raiseEvent(OnCollectionChange, this, description);
}

void UcpCollection::OnSelectionChanged(const UcpEventDescription* description) {
    raiseEvent(OnSelectionChange, this, description);
}

void UcpCollection::resetSelections() {
    const QPointer<UcpCollection> self = this;
    if (selectedItems_) selectedItems_->OnCollectionConnected();
    if (!self) return;
    forEachContainer([](const UcpContainer& container) {
        if (UcpView* view = container.View()) view->GetSelectedItems()->OnCollectionConnected();
    });
}

bool UcpCollection::SetItemCollection(UcpItem* item) {
    // An item that belongs to a collection, even this one, is refused, and the result tells the
    // caller so.
    if (!item || item->Collection()) return false;
    item->SetCollection(this);
    return true;
}

void UcpCollection::ClearItemCollection(UcpItem* item) {
    // An item of another collection keeps its tie.
    if (item && item->Collection() == this) item->SetCollection(nullptr);
}

}  // namespace folioport::itemview
