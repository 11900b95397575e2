/*
 * Keeps the selection of a collection or a view and tells of its changes in two steps. Select,
 * Clear and their like ask keeper() for the object that holds the state, let its protected methods
 * change that state and queue notices with note(), and then send the queue. DoOnChange passes a
 * notice to the view or, from the dispatcher, to the views in global mode and then to the
 * collection. When the collection itself changes, follow() shifts the stored indices and only
 * queues; OnCollectionChange sends later.
 */
#include "app/itemview/model/UcpSelectedItems.h"

#include "app/itemview/container/UcpContainer.h"
#include "app/itemview/container/UcpView.h"
#include "app/itemview/model/UcpCollection.h"
#include "app/itemview/model/UcpCollectionEventDesc.h"
#include "app/itemview/model/UcpCollectionSortEventDesc.h"
#include "app/itemview/model/UcpItem.h"
#include "app/itemview/model/followIndex.h"

namespace folioport::itemview {

using enum UcpSelectionChangeKind;

UcpSelectedItems::UcpSelectedItems(UcpCollection* collection)
    : collection_(collection), owner_(collection), global_(true) {}

UcpSelectedItems::UcpSelectedItems(UcpView* view) : view_(view), owner_(view), global_(false) {}

UcpCollection* UcpSelectedItems::collection() const { return view_ ? view_->collection() : collection_; }

bool UcpSelectedItems::hasItem(int index) const {
    UcpCollection* items = collection();
    return items && index >= 0 && index < items->GetCount();
}

// Null only for a view in global mode that has no collection, which is why callers test the
// result. The const_cast lets getters and changing methods share this lookup.
UcpSelectedItems* UcpSelectedItems::keeper() const {
    if (IsDispatcher() || !global_) return const_cast<UcpSelectedItems*>(this);
    UcpCollection* items = collection();
    return items ? items->GetSelectedItems() : nullptr;
}

void UcpSelectedItems::SetGlobal(bool global) {
    if (IsDispatcher() || global == global_) return;
    // The view's own selection is dropped, but the notices wait until global_ is set, so that a
    // handler that asks back already gets the dispatcher's answers.
    if (global) {
        clearItems();
        global_ = true;
        sendNotices();
    } else {
        // Looked up before the flag changes, as keeper() returns this object afterwards. Nobody is
        // told: the view starts with a copy of what it has just been showing.
        const UcpSelectedItems* shared = keeper();
        global_ = false;
        if (shared) copyFrom(*shared);
    }
}

// Focus and anchor are left out, since each view has its own even in global mode.
void UcpSelectedItems::copyFrom(const UcpSelectedItems& other) {
    selected_ = other.selected_;
    multiSelect_ = other.multiSelect_;
}

bool UcpSelectedItems::GetMultiSelect() const {
    const auto* selection = keeper();
    return selection && selection->multiSelect_;
}

void UcpSelectedItems::SetMultiSelect(bool multiSelect) {
    if (auto* selection = keeper()) {
        selection->multiSelect_ = multiSelect;
        if (!multiSelect) selection->keepFirstItem();
        selection->sendNotices();
    }
}

// Goes from the end, so that place 0 is left: of 4, 7, 2, selected in this order, 2 is deselected,
// then 7, each with its own notice.
void UcpSelectedItems::keepFirstItem() {
    while (selected_.count() > 1) deselectItem(GetItemIndex(selected_.count() - 1));
}

void UcpSelectedItems::Select(int index) {
    if (auto* selection = keeper()) {
        selection->selectItem(index);
        selection->sendNotices();
    }
}

void UcpSelectedItems::selectItem(int index) {
    if (!hasItem(index) || selected_.contains({index, 0})) return;
    // The old item goes before the new one comes: with 3 selected, Select(5) queues a deselect of
    // 3, then a select of 5. When the first is sent, both changes are already made.
    if (!multiSelect_ && selected_.count()) deselectItem(GetItemIndex(0));
    selected_.add({index, 0});
    note(UcpSelectionChangeEventDesc(index, sckSelect));
}

void UcpSelectedItems::Deselect(int index) {
    if (auto* selection = keeper()) {
        selection->deselectItem(index);
        selection->sendNotices();
    }
}

void UcpSelectedItems::deselectItem(int index) {
    // An index that wasn't selected gives no notice.
    if (selected_.remove({index, 0})) note(UcpSelectionChangeEventDesc(index, sckDeselect));
}

bool UcpSelectedItems::IsSelected(int index) const {
    const auto* selection = keeper();
    return selection && selection->selected_.contains({index, 0});
}

void UcpSelectedItems::SelectAll() {
    if (auto* selection = keeper()) {
        selection->selectAllItems();
        selection->sendNotices();
    }
}

void UcpSelectedItems::selectAllItems() {
    UcpCollection* items = collection();
    if (!multiSelect_ || !items) return;
    // Built anew from the front, so the order of selection becomes that of the collection,
    // whatever it was before. One notice stands for the whole change.
    selected_.clear();
    for (int index = 0, count = items->GetCount(); index < count; ++index) selected_.add({index, 0});
    note(UcpSelectionChangeEventDesc(-1, sckSelectAll));
}

void UcpSelectedItems::Clear() {
    if (auto* selection = keeper()) {
        selection->clearItems();
        selection->sendNotices();
    }
}

void UcpSelectedItems::clearItems() {
    if (!selected_.count()) return;
    selected_.clear();
    note(UcpSelectionChangeEventDesc(-1, sckClear));
}

int UcpSelectedItems::GetCount() const {
    const auto* selection = keeper();
    return selection ? selection->selected_.count() : 0;
}

int UcpSelectedItems::GetItemIndex(int place) const {
    const auto* selection = keeper();
    return selection ? selection->selected_.at(place).ItemIndex : -1;
}

UcpItem* UcpSelectedItems::GetItem(int place) const {
    UcpCollection* items = collection();
    return items ? items->GetItem(GetItemIndex(place)) : nullptr;
}

// Not the same as GetItem(0): after selecting 7 and then 2, that gives item 7 and this gives item
// 2.
UcpItem* UcpSelectedItems::GetFirstSelectedItem() const {
    UcpCollection* items = collection();
    const auto* selection = keeper();
    return items && selection ? items->GetItem(selection->selected_.lowest().ItemIndex) : nullptr;
}

int UcpSelectedItems::Find(int index) const { return keeper() == this ? selected_.find({index, 0}) : -1; }

void UcpSelectedItems::RemoveAt(int place) {
    // In global mode selected_ isn't the list in use, so a view leaves it alone.
    if (keeper() == this) selected_.remove(selected_.at(place));
}

void UcpSelectedItems::SetFocusedItemIndex(int index) {
    // Works on this object and not on keeper(), because the focus isn't shared. -1 has to pass the
    // check by itself, as hasItem() refuses it.
    if (IsDispatcher() || index == focusedItemIndex_ || (index != -1 && !hasItem(index))) return;
    focusItem(index);
    sendNotices();
}

void UcpSelectedItems::focusItem(int index) {
    focusedItemIndex_ = index;
    note(UcpSelectionChangeEventDesc(index, sckFocus));
}

void UcpSelectedItems::BeginChange() {
    if (changeCount_++ == 0) SelectionBeginChange();
}

void UcpSelectedItems::EndChange() {
    // The hook runs for the outermost pair only, and while the count is still 1, so IsChanging()
    // is true inside it. Begin, Begin, End, End counts 1, 2, 1, 0. A surplus EndChange leaves the
    // count at 0.
    if (changeCount_ == 1) SelectionEndChange();
    if (changeCount_ > 0) --changeCount_;
}

bool UcpSelectedItems::follow(const UcpEventDescription& description) {
    if (selected_.count() == 0 && focusedItemIndex_ < 0 && selectionAnchor_ < 0) return false;
    if (const auto* change = dynamic_cast<const UcpCollectionEventDesc*>(&description)) {
        // A focus on 4 becomes 3 when item 1 goes, 5 when one is inserted at 2, 0 when its own
        // item moves to the front, and -1 when its own item goes.
        focusedItemIndex_ = followIndex(focusedItemIndex_, change->OldIndex, change->NewIndex);
        selectionAnchor_ = followIndex(selectionAnchor_, change->OldIndex, change->NewIndex);
        // Has to be asked before followItem, while selected_ still holds the old indices. The
        // notice carries the index the item had before it went.
        if (change->NewIndex < 0 && selected_.contains({change->OldIndex, 0}))
            note(UcpSelectionChangeEventDesc(change->OldIndex, sckDeselect));
        selected_.followItem(0, change->OldIndex, change->NewIndex);
        return true;
    }
    if (const auto* sort = dynamic_cast<const UcpCollectionSortEventDesc*>(&description)) {
        // NewIndices is read by old index: with {1, 2, 0} a focus on 2 goes to 0. No notice is
        // queued, as the same items stay selected.
        for (int* index : {&focusedItemIndex_, &selectionAnchor_})
            if (*index >= 0) *index = sort->NewIndices[static_cast<std::size_t>(*index)];
        selected_.followSort(0, sort->NewIndices);
        return true;
    }
    return false;
}

// The description isn't needed, since follow() has already made notices of it.
void UcpSelectedItems::OnCollectionChange(const UcpEventDescription* /*description*/) { sendNotices(); }

void UcpSelectedItems::OnCollectionConnected() {
    focusedItemIndex_ = selectionAnchor_ = -1;
    // A view in global mode must not empty the dispatcher's selection, which other views share.
    if (keeper() == this) Clear();
}

void UcpSelectedItems::sendNotices() {
    if (notices_.empty()) return;
    // A local copy, because owner_ goes with this object when a handler destroys the owner. For
    // the same reason the loop tests the owner before it touches notices_.
    const QPointer<QObject> owner = owner_;
    while (owner && !notices_.empty()) {
        const Notice notice = notices_.front();
        // Taken off the queue before it's sent. A handler that changes the selection comes back
        // into this loop, which then sends the older notices first and this one not again.
        notices_.pop_front();
        std::visit([this](const UcpEventDescription& description) { DoOnChange(&description); }, notice);
    }
}

void UcpSelectedItems::DoOnChange(const UcpEventDescription* description) {
    if (view_) {
        view_->OnSelectionChanged(description);
        return;
    }
    // Held locally, as a view's handler may destroy the collection, and collection_ with it,
    // before the last call.
    const QPointer<UcpCollection> collection = collection_;
    collection->forEachContainer([&](UcpContainer& container) {
        UcpSelectedItems* selection = container.View() ? container.View()->GetSelectedItems() : nullptr;
        if (selection && selection->Global()) selection->DoOnChange(description);
    });
    if (collection) collection->OnSelectionChanged(description);
}

}  // namespace folioport::itemview
