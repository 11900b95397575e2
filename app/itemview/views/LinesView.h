#pragma once

#include "app/itemview/groups/UcpGroupedView.h"
#include "app/itemview/views/LineLayout.h"
#include "app/itemview/views/PositionSelection.h"

namespace folioport::itemview {

class UcpGroups;

/// Items of one size in lines that stand one under another, in one run or group by group. The views derived from it say
/// how large an item is and how many stand in a line.
///
/// Positions are UcpGroupedItemInfo throughout: without groups, that of an item is (index, 0).
class LinesView : public UcpGroupedView {
public:
    using UcpGroupedView::UcpGroupedView;

    bool ShowInGroups() const { return showInGroups_; }
    void SetShowInGroups(bool show);
    int GroupHeaderHeight() const { return groupHeaderHeight_; }
    void SetGroupHeaderHeight(int height) { setSize(groupHeaderHeight_, height, 0); }
    /// The gap between a group's header and its first line.
    int GroupBeforeSpacing() const { return groupBeforeSpacing_; }
    void SetGroupBeforeSpacing(int spacing) { setSize(groupBeforeSpacing_, spacing, 0); }
    /// The gap between a group and the next.
    int GroupAfterSpacing() const { return groupAfterSpacing_; }
    void SetGroupAfterSpacing(int spacing) { setSize(groupAfterSpacing_, spacing, 0); }

    UcpItem* GetItemAt(int x, int y, QRect* rect = nullptr) override;
    /// Empty in groups, as GetItemRectGrouped is without.
    QRect GetItemRect(int index) override;
    UcpGroup* GetGroupAt(int x, int y, bool headerOnly, QRect& rect) override;
    UcpGroupedItemInfo GetItemAtGrouped(int x, int y, QRect* rect = nullptr) override;
    QRect GetItemRectGrouped(UcpGroupedItemInfo position) override;
    int FindPrevGroupIndex(int group) override;
    int FindNextGroupIndex(int group) override;

    /// The tops of an item's line and of a group, comparable with positions of the scroll bar.
    int GetItemPosition(int index) { return lines().lineTop({index, 0}); }
    int GetItemPositionGrouped(UcpGroupedItemInfo position) { return lines().lineTop(position); }
    int GetGroupOffset(int group) { return lines().groupTop(group); }
    int ComputeGroupHeight(UcpGroup* group);

    void MakeVisible(int index, bool throughScrollBar) override;
    void MakeVisibleGrouped(UcpGroupedItemInfo position, bool throughScrollBar) override;
    int GetScrollIncrementSizeY(bool forward, int position) override;
    std::vector<std::unique_ptr<UcpInvalidateInfo>> visibleParts(UcpItem* item) override;

    void DispatchMouseDblClick(Qt::MouseButton button, Qt::KeyboardModifiers shift, int x, int y) override;

protected:
    /// Up to date.
    const LineLayout& lines() { return ensureLayout(), lines_; }
    /// Stores a size and lays out again, unless it is the old one or less than `least`.
    void setSize(int& member, int size, int least);

    /// Fills in sizes, gaps and items in a line for the present `itemsRect`.
    virtual void measureItems(LineLayout& lines, const QRect& itemsRect) = 0;
    virtual int contentWidth(const LineLayout& lines) = 0;
    /// How far group headers reach.
    virtual int headerWidth() { return VisibleItemsRect().width(); }
    /// Whether Left and Right move the focus.
    virtual bool movesSideways() const { return true; }
    /// Whether the gap under an item belongs to it.
    virtual bool gapHits() const { return false; }

    QRect ComputeBackgroundRect() override;
    QRect ComputeVisibleArea() override { return ComputeBackgroundRect(); }
    QRect ComputeVisibleItemsRect() override;
    QSize ComputeItemsBound() override;

    void DrawItems(UcpDrawDescriptor* descriptor) override;
    void DrawAfterItems(UcpDrawDescriptor* descriptor) override;

    void AfterMouseDown(Qt::MouseButton button, Qt::KeyboardModifiers shift, int x, int y) override;
    void MouseClick(Qt::MouseButton button, Qt::KeyboardModifiers shift, int x, int y) override;
    bool IsActiveItemChanged(int x, int y) override;
    void MakeFocusedVisible(const UcpEventDescription* description) override;
    void AreaSelectionSelectItems() override;
    void KeyDown(Qt::Key key, bool& handled) override;
    virtual void ProcessArrowKey(Qt::Key key, bool& handled);
    virtual void ProcessNavigateKey(Qt::Key key, bool& handled);
    virtual void ProcessHotKey(Qt::Key key, bool& handled);

private:
    QPoint origin();
    UcpGroups* groups() const;
    PositionSelection selection();
    UcpGroupedItemInfo positionAt(int x, int y, QRect* rect);
    UcpItem* itemAt(UcpGroupedItemInfo position);
    int itemsIn(int group);
    void drawItem(UcpDrawDescriptor& descriptor, UcpGroupedItemInfo position, const QRect& rect);
    void drawHeaders(UcpDrawDescriptor& descriptor);

    void makePositionVisible(UcpGroupedItemInfo position, bool throughScrollBar);
    void show(UcpGroupedItemInfo position);
    UcpGroupedItemInfo arrowTarget(Qt::Key key, UcpGroupedItemInfo from);
    UcpGroupedItemInfo pageTarget(bool down, UcpGroupedItemInfo from);
    int pagePosition(UcpGroupedItemInfo from, UcpGroupedItemInfo target);
    void selectOnly(UcpGroupedItemInfo target);
    void selectRange(UcpGroupedItemInfo target);

    LineLayout lines_;
    bool showInGroups_ = false;
    int groupHeaderHeight_ = 20;
    int groupBeforeSpacing_ = 10;
    int groupAfterSpacing_ = 10;
};

}  // namespace folioport::itemview
