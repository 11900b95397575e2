#pragma once

#include <QObject>
#include <QPointer>
#include <deque>
#include <variant>

#include "app/itemview/groups/UcpSelectionChangeEventDescGrouped.h"
#include "app/itemview/model/SelectedPositions.h"
#include "app/itemview/model/UcpCollectionEvents.h"

namespace folioport::itemview {

class UcpCollection;
class UcpItem;
class UcpView;

/// Which items are selected, and which one has the focus. They stay the same items while others come, go and move.
///
/// A collection has one, the dispatcher. A view has one too: it either keeps a selection of its own or, in global mode,
/// hands every question and change to the dispatcher; the focus is always its own. Every change is told to the view,
/// and one of the dispatcher to all views in global mode and to the collection's OnSelectionChange. The last thing that
/// a method does is to tell, as a handler may destroy the selection with its owner.
class UcpSelectedItems : public UcpCollectionEvents {
public:
    explicit UcpSelectedItems(UcpCollection* collection);
    explicit UcpSelectedItems(UcpView* view);
    virtual ~UcpSelectedItems() = default;
    UcpSelectedItems(const UcpSelectedItems&) = delete;
    UcpSelectedItems& operator=(const UcpSelectedItems&) = delete;

    bool IsDispatcher() const { return collection_; }
    bool Global() const { return global_; }
    void SetGlobal(bool global);
    bool GetMultiSelect() const;
    /// When it's switched off, the item that was selected first stays so.
    void SetMultiSelect(bool multiSelect);

    /// Nothing for what the collection doesn't have. Without MultiSelect, what was selected before is deselected.
    void Select(int index);
    void Deselect(int index);
    bool IsSelected(int index) const;
    /// Only with MultiSelect.
    void SelectAll();
    /// The focus stays.
    void Clear();

    int GetCount() const;
    /// The selected items in the order of their selection; -1 or null outside 0 to GetCount() - 1.
    int GetItemIndex(int place) const;
    UcpItem* GetItem(int place) const;
    /// The selected item that comes first in the collection.
    UcpItem* GetFirstSelectedItem() const;
    /// The place of an index in the order of selection; -1 when it isn't selected, and always in global mode.
    int Find(int index) const;
    /// Deselects without telling anybody.
    void RemoveAt(int place);

    int FocusedItemIndex() const { return focusedItemIndex_; }
    /// -1 takes the focus away. The dispatcher has none.
    void SetFocusedItemIndex(int index);
    /// Where a range selection starts. It follows its item as the focus does; nobody is told.
    int SelectionAnchor() const { return selectionAnchor_; }
    void SetSelectionAnchor(int index) { selectionAnchor_ = index; }

    void BeginChange();
    void EndChange();
    bool IsChanging() const { return changeCount_ > 0; }

    /// Goes along with a change of the collection, which calls this for all selections before it tells anybody. False
    /// when the items stay where they are.
    virtual bool follow(const UcpEventDescription& description);
    /// Tells what the change has deselected.
    void OnCollectionChange(const UcpEventDescription* description) override;
    void OnCollectionBeginUpdate() override {}
    void OnCollectionEndUpdate() override {}
    /// The view shows another collection, or this one is being emptied.
    virtual void OnCollectionConnected();

    /// Hands a notice to all whom it concerns.
    virtual void DoOnChange(const UcpEventDescription* description);

protected:
    using Notice = std::variant<UcpSelectionChangeEventDesc, UcpSelectionChangeEventDescGrouped>;

    virtual void SelectionBeginChange() {}
    virtual void SelectionEndChange() {}

    // These change only the state and take notes of what is to be told. They are called on the selection that keeps it.
    virtual void selectItem(int index);
    virtual void deselectItem(int index);
    virtual void selectAllItems();
    virtual void clearItems();
    virtual void keepFirstItem();
    virtual void focusItem(int index);
    virtual void copyFrom(const UcpSelectedItems& other);

    /// The collection whose items these are; null for a view without one.
    UcpCollection* collection() const;
    bool hasItem(int index) const;
    /// The selection that keeps the state: this one or, in global mode, the dispatcher, which may be missing.
    UcpSelectedItems* keeper() const;

    void note(const auto& notice) { notices_.emplace_back(notice); }
    void sendNotices();

    SelectedPositions selected_;
    bool multiSelect_ = false;
    int focusedItemIndex_ = -1;

private:
    UcpCollection* const collection_ = nullptr;
    UcpView* const view_ = nullptr;
    const QPointer<QObject> owner_;  // one of the two
    bool global_;
    int selectionAnchor_ = -1;
    int changeCount_ = 0;
    std::deque<Notice> notices_;
};

}  // namespace folioport::itemview
