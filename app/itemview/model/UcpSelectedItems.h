#pragma once

#include <QObject>
#include <QPointer>
#include <deque>
#include <variant>

#include "app/itemview/groups/UcpSelectionChangeEventDescGrouped.h"
#include "app/itemview/model/SelectedPositions.h"
#include "app/itemview/model/UcpCollectionEvents.h"
#include "app/itemview/model/UcpSelectionChangeEventDesc.h"

namespace folioport::itemview {

class UcpCollection;
class UcpItem;
class UcpView;

/// Which items are selected, and which one has the focus. They stay the same items while others come, go and move.
///
/// A collection has one, the dispatcher. A view has one too: it either keeps a selection of its own or, in global mode,
/// hands every question and change to the dispatcher; the focus is always its own. Every change is told to the view,
/// and one of the dispatcher to all views in global mode and to the collection's OnSelectionChange.
class UcpSelectedItems : public UcpCollectionEvents {
public:
    explicit UcpSelectedItems(UcpCollection* collection);
    explicit UcpSelectedItems(UcpView* view);
    virtual ~UcpSelectedItems() = default;
    UcpSelectedItems(const UcpSelectedItems&) = delete;
    UcpSelectedItems& operator=(const UcpSelectedItems&) = delete;

    bool IsDispatcher() const { return dispatcher_; }
    bool Global() const { return global_; }
    virtual void SetGlobal(bool global);
    virtual bool GetMultiSelect() const;
    /// When it's switched off, the item that was selected first stays so.
    virtual void SetMultiSelect(bool multiSelect);

    int FocusedItemIndex() const { return focusedItemIndex_; }
    /// -1 takes the focus away. The dispatcher has none.
    virtual void SetFocusedItemIndex(int index);
    /// Where a range selection begins. It follows its item as the focus does; nobody is told.
    int SelectionAnchor() const { return selectionAnchor_; }
    void SetSelectionAnchor(int index) { selectionAnchor_ = index; }

    /// Nothing for what the collection doesn't have. Without MultiSelect, what was selected before is deselected.
    virtual void Select(int index);
    virtual void Deselect(int index);
    virtual bool IsSelected(int index) const;
    /// Only with MultiSelect.
    virtual void SelectAll();
    /// The focus stays.
    virtual void Clear();

    virtual int GetCount() const;
    /// The selected items in the order of their selection; -1 or null outside 0 to GetCount() - 1.
    virtual int GetItemIndex(int position) const;
    virtual UcpItem* GetItem(int position) const;
    /// The selected item that comes first in the collection.
    virtual UcpItem* GetFirstSelectedItem() const;
    /// The place of an index in the order of selection; -1 when it isn't selected, and always in global mode.
    virtual int Find(int index) const;
    /// Deselects without telling anybody.
    virtual void RemoveAt(int position);

    void BeginChange();
    void EndChange();
    bool IsChanging() const { return changeCount_ > 0; }

    /// The container of the view has got another collection.
    virtual void OnCollectionConnected();
    void OnCollectionBeginUpdate() override {}
    void OnCollectionEndUpdate() override {}
    /// Tells what the change has deselected.
    void OnCollectionChange(const UcpEventDescription* description) override;
    /// Goes along with a change of the collection, which calls this for all its selections before it tells anybody.
    virtual void follow(const UcpEventDescription& description);

    /// Hands a notice to all whom it concerns.
    virtual void DoOnChange(const UcpEventDescription* description);

protected:
    using Notice = std::variant<UcpSelectionChangeEventDesc, UcpSelectionChangeEventDescGrouped>;

    virtual void SelectionBeginChange() {}
    virtual void SelectionEndChange() {}

    /// The collection whose items these are: the dispatcher's own, or that of the view's container. It may be missing.
    UcpCollection* collection() const;
    bool isForwarding() const { return global_ && !dispatcher_; }
    /// The dispatcher, in global mode; null when it's missing.
    UcpSelectedItems* shared() const;

    /// Notices wait here until the state is complete, and are sent in their order.
    void note(const Notice& notice) { notices_.push_back(notice); }
    /// The last step of a change: a handler may destroy this selection.
    void sendNotices();

    SelectedPositions selected_;
    bool multiSelect_ = false;
    int focusedItemIndex_ = -1;

private:
    const bool dispatcher_;
    bool global_;
    int selectionAnchor_ = -1;
    int changeCount_ = 0;
    std::deque<Notice> notices_;
    QPointer<QObject> owner_;  // the view or the collection
};

}  // namespace folioport::itemview
