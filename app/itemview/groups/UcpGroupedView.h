#pragma once

#include "app/itemview/container/UcpView.h"
#include "app/itemview/groups/UcpGroupedItemInfo.h"

namespace folioport::itemview {

class UcpGroup;
class UcpGroupHeaderView;
class UcpGroupedCollection;
class UcpSelectedItemsGrouped;

/// A view that can lay items out group by group. Its mouse gestures then select positions. A header view, which it
/// doesn't own, draws the headers and gets all input first.
class UcpGroupedView : public UcpView {
public:
    explicit UcpGroupedView(QObject* parent = nullptr);
    ~UcpGroupedView() override;

    UcpGroupHeaderView* GroupHeaderView() const;
    /// The link can be made from either side.
    virtual void SetGroupHeaderView(UcpGroupHeaderView* headerView);

    /// The collection, if it has groups; the selection, if it knows them.
    UcpGroupedCollection* groupedCollection() const;
    UcpSelectedItemsGrouped* groupedSelection();
    std::unique_ptr<UcpSelectedItems> CreateSelectedItems() override;
    /// Where a Shift range in the groups starts. It follows its item.
    UcpGroupedItemInfo GroupedSelectionAnchor();
    void SetGroupedSelectionAnchor(UcpGroupedItemInfo position);

    /// The group whose header or, unless `headerOnly`, items are at a point; `rect` gets the place of the header or of
    /// the whole group.
    virtual UcpGroup* GetGroupAt(int x, int y, bool headerOnly, QRect& rect) = 0;
    /// The position under a point, or (-1, -1); `rect` gets its place.
    virtual UcpGroupedItemInfo GetItemAtGrouped(int x, int y, QRect* rect = nullptr) = 0;
    virtual QRect GetItemRectGrouped(UcpGroupedItemInfo position) = 0;
    virtual void MakeVisibleGrouped(UcpGroupedItemInfo position, bool throughScrollBar) = 0;
    /// The position under the mouse, while no button is down.
    UcpGroupedItemInfo GetActiveItemIndexGrouped(QRect* rect = nullptr);
    bool IsItemActiveGrouped(UcpGroupedItemInfo position, const QRect& rect);
    virtual UcpItemStateFlags GetItemStateGrouped(UcpGroupedItemInfo position, const QRect& rect);
    /// The nearest group that shows items, or -1.
    virtual int FindPrevGroupIndex(int group);
    virtual int FindNextGroupIndex(int group);
    /// Whether a point belongs to a header that stands in `rect`. All its edges do.
    virtual bool GroupHitTest(int x, int y, UcpGroup* group, const QRect& rect);

    void SetSkinData(controls::Skin* skin) override;
    void ChangeSkinData() override;
    Qt::CursorShape GetCursorAt(int x, int y, bool& handled) override;

    void DispatchMouseDown(Qt::MouseButton button, Qt::KeyboardModifiers shift, int x, int y) override;
    void DispatchMouseMove(Qt::KeyboardModifiers shift, int x, int y) override;
    void DispatchMouseUp(Qt::MouseButton button, Qt::KeyboardModifiers shift, int x, int y) override;
    void DispatchMouseDblClick(Qt::MouseButton button, Qt::KeyboardModifiers shift, int x, int y) override;
    void DispatchMouseEnter(int x, int y) override;
    void DispatchMouseLeave() override;
    void DispatchShowHint(int x, int y) override;
    void DispatchKeyDown(Qt::Key key, bool& handled) override;
    void DispatchKeyUp(Qt::Key key, bool& handled) override;
    void DispatchKeyPress(Qt::Key key, bool& handled) override;
    void DispatchKillFocus() override;

protected:
    void AfterMouseDown(Qt::MouseButton button, Qt::KeyboardModifiers shift, int x, int y) override;
    void MouseClick(Qt::MouseButton button, Qt::KeyboardModifiers shift, int x, int y) override;
    bool IsActiveItemChanged(int x, int y) override;
    void MakeFocusedVisible(const UcpEventDescription* description) override;

private:
    /// The item at a position, if a point in its rectangle hits it.
    UcpItem* hitItemAt(UcpGroupedItemInfo position, const QPoint& point, const QRect& rect);
    /// The position under a point whose item is hit.
    UcpGroupedItemInfo hitPosition(const QPoint& point, QRect* rect = nullptr);
    bool headerHasMouse() const;
    bool headerHasFocus() const;

    QPointer<UcpGroupHeaderView> groupHeaderView_;
};

}  // namespace folioport::itemview
