#pragma once

#include <functional>
#include <vector>

#include "app/itemview/container/UcpViewPart.h"
#include "app/itemview/painting/UcpLayoutSkinPainter.h"

namespace folioport::itemview {

class UcpColumn;
class UcpDrawDescriptor;
class UcpEventDescription;
class UcpStackView;

enum class TSectionTrackState { tsTrackBegin, tsTrackMove, tsTrackEnd };

/// The columns of a table and their header: cells that can be clicked, and dividers that can be dragged.
class UcpColumns : public UcpViewPart {
public:
    explicit UcpColumns(UcpStackView* view) : view_(view) {}
    ~UcpColumns() override;

    std::function<void(UcpStackView* sender, int column, int width, TSectionTrackState state)> OnColumnTrack;
    /// A header was pressed and released.
    std::function<void(UcpStackView* sender, int column)> OnClick;

    /// Whether the list owns its columns.
    bool AllowColumnsDestroying() const { return allowColumnsDestroying_; }
    void SetAllowColumnsDestroying(bool allow) { allowColumnsDestroying_ = allow; }
    /// Whether dividers can be dragged.
    bool AllowColumnResize() const { return allowColumnResize_; }
    void SetAllowColumnResize(bool allow) { allowColumnResize_ = allow; }
    /// How near the mouse must be to a column's right edge to take hold of it.
    int DividerInterval() const { return dividerInterval_; }
    void SetDividerInterval(int interval) { dividerInterval_ = interval; }
    int MinColumnWidth() const { return minColumnWidth_; }
    void SetMinColumnWidth(int width);
    /// −1: not sorted. Another column begins forward.
    int SortedColumn() const { return sortedColumn_; }
    void SetSortedColumn(int index);
    /// The view's OnSortColumn may refuse.
    bool ForwardSort() const { return forwardSort_; }
    void SetForwardSort(bool forward);

    int Add(UcpColumn* column);
    void Insert(int index, UcpColumn* column);
    void Delete(int index);
    void Clear();
    void Move(int from, int to);
    int IndexOf(const UcpColumn* column) const;
    UcpColumn* GetItem(int index) const;
    int GetCount() const { return static_cast<int>(columns_.size()); }
    int FindFirstVisibleColumnIndex() const { return FindNextVisibleColumnIndex(-1); }
    int FindNextVisibleColumnIndex(int index) const;
    int FindPrevVisibleColumnIndex(int index) const;

    /// The width of the visible columns before this one.
    int GetColumnPosition(int index) const;
    /// The width of all visible columns.
    int GetColumnsWidth() const;
    /// The column whose header is at a point.
    UcpColumn* GetColumnAt(int x, int y) const;
    /// All its edges belong to the header.
    bool PointInHeaderArea(int x, int y) const;
    void SetHeaderArea(const QRect& area) { headerArea_ = area; }
    /// Whether a divider is being dragged.
    bool GetIsColumnTracking() const { return trackedColumn_ >= 0; }
    /// The column whose right edge is under the mouse, or −1.
    int DividerColumn() const { return dividerColumn_; }

    void DrawHeader(UcpDrawDescriptor* descriptor);

    void MouseDown(Qt::MouseButton button, Qt::KeyboardModifiers modifiers, int x, int y) override;
    void MouseMove(Qt::KeyboardModifiers modifiers, int x, int y) override;
    void MouseUp(Qt::MouseButton button, Qt::KeyboardModifiers modifiers, int x, int y) override;
    void MouseLeave() override;
    void CancelPress() override;
    Qt::CursorShape GetCursorAt(int x, int y, bool& handled) override;
    QString GetHintText(int x, int y) override;

    void SetSkinData(controls::Skin* skin) override;
    void SetSkinDataName(const QString& name) override;
    void ChangeSkinData() override;

    void ColumnChanged(const UcpEventDescription* description);
    void ColumnsChanged(const UcpEventDescription* description);

protected:
    virtual void DrawHeaderCaption(UcpDrawDescriptor* descriptor, int index);

    UcpView* viewOfSubControls() override;

private:
    friend class UcpColumn;

    void remove(int index, bool destroy);
    void changed(int oldIndex, int newIndex);
    int widthBefore(int end) const;
    /// Where the first column begins in the view.
    int columnsLeft() const;
    int dividerAt(int x, int y) const;
    void hover(int x, int y);

    UcpStackView* view_;
    std::vector<UcpColumn*> columns_;
    bool allowColumnsDestroying_ = false;
    bool allowColumnResize_ = true;
    int dividerInterval_ = 7;
    bool forwardSort_ = true;
    int sortedColumn_ = -1;
    int minColumnWidth_ = 10;
    int pressedColumn_ = -1, hotColumn_ = -1, dividerColumn_ = -1, trackedColumn_ = -1;
    Qt::MouseButton pressedButton_ = Qt::NoButton;
    int trackStartX_ = -1, trackStartWidth_ = 0;
    QRect headerArea_;
    UcpLayoutSkinPainter painter_;
};

}  // namespace folioport::itemview
