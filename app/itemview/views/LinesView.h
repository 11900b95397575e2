#pragma once

#include <vector>

#include "app/itemview/groups/UcpGroupedItemInfo.h"
#include "app/itemview/groups/UcpGroupedView.h"

namespace folioport::itemview {

/// Items of one size in lines that stand one under another, in one run or group by group. Its views say how large an
/// item is and how many stand in a line.
class LinesView : public UcpGroupedView {
public:
    using UcpGroupedView::UcpGroupedView;

    bool ShowInGroups() const { return showInGroups_; }
    void SetShowInGroups(bool show);
    int GroupHeaderHeight() const { return groupHeaderHeight_; }
    void SetGroupHeaderHeight(int height);
    /// The gap between a group's header and its first line.
    int GroupBeforeSpacing() const { return groupBeforeSpacing_; }
    void SetGroupBeforeSpacing(int spacing);
    /// The gap between a group and the next.
    int GroupAfterSpacing() const { return groupAfterSpacing_; }
    void SetGroupAfterSpacing(int spacing);

    UcpItem* GetItemAt(int x, int y, QRect* rect = nullptr) override;
    QRect GetItemRect(int index) override;
    UcpGroup* GetGroupAt(int x, int y, bool headerOnly, QRect& rect) override;
    UcpGroupedItemInfo GetItemAtGrouped(int x, int y, QRect* rect = nullptr) override;
    QRect GetItemRectGrouped(UcpGroupedItemInfo position) override;

    /// The tops of a line and of a group, comparable with positions of the scroll bar.
    int GetItemPosition(int index);
    int GetItemPositionGrouped(UcpGroupedItemInfo position);
    int GetGroupOffset(int group);

    /// Scrolls until the item is in view: through the scroll bar, as if the user had moved it, or at once.
    void MakeVisible(int index, bool throughScrollBar) override;
    void MakeVisibleGrouped(UcpGroupedItemInfo position, bool throughScrollBar) override;
    int GetScrollIncrementSizeY(bool forward, int position) override;
};

}  // namespace folioport::itemview
