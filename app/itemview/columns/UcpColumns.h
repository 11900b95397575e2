#pragma once

#include <QObject>
#include <QRect>
#include <QString>
#include <functional>
#include <vector>

#include "app/itemview/painting/UcpLayoutSkinPainter.h"

namespace folioport::itemview {

class UcpColumn;
class UcpDrawDescriptor;
class UcpEventDescription;
class UcpStackView;

enum class TSectionTrackState { tsTrackBegin, tsTrackMove, tsTrackEnd };

/// The columns of a table and their header: cells that can be clicked, and dividers that can be dragged.
class UcpColumns : public QObject {
public:
    explicit UcpColumns(UcpStackView* view);
    ~UcpColumns() override;

    std::function<void(UcpStackView* sender, int column, int width, TSectionTrackState state)> OnColumnTrack;
    std::function<void(UcpStackView* sender, int column)> OnClick;

    /// Whether the list owns its columns.
    bool AllowColumnsDestroying = false;
    /// Whether dividers can be dragged.
    bool AllowColumnResize = true;
    /// How near the mouse must be to a column's right edge to take hold of it.
    int DividerInterval = 7;

    int MinColumnWidth() const { return minColumnWidth_; }
    void SetMinColumnWidth(int width);
    int SortedColumn() const { return sortedColumn_; }
    /// Begins with the forward direction. −1: not sorted.
    void SetSortedColumn(int index);
    bool ForwardSort() const { return forwardSort_; }
    /// The view's OnSortColumn may refuse.
    void SetForwardSort(bool forward);

    int Add(UcpColumn* column);
    void Insert(int index, UcpColumn* column);
    void Delete(int index);
    void Clear();
    void Move(int from, int to);
    virtual int IndexOf(const UcpColumn* column) const;
    virtual UcpColumn* GetItem(int index) const;
    virtual int GetCount() const { return static_cast<int>(columns_.size()); }
    int FindFirstVisibleColumnIndex() const;
    int FindNextVisibleColumnIndex(int index) const;
    int FindPrevVisibleColumnIndex(int index) const;

    /// The width of the visible columns before this one.
    virtual int GetColumnPosition(int index) const;
    /// The width of all visible columns.
    int GetColumnsWidth() const;
    /// The column whose header is at the point.
    virtual UcpColumn* GetColumnAt(int x, int y) const;
    virtual bool PointInHeaderArea(int x, int y) const;
    const QRect& HeaderArea() const { return headerArea_; }
    void SetHeaderArea(const QRect& area) { headerArea_ = area; }
    /// Whether a divider is being dragged.
    virtual bool GetIsColumnTracking() const { return trackedColumn_ >= 0; }
    /// The column whose right edge is under the mouse, or −1.
    int DividerColumn() const { return dividerColumn_; }

    UcpStackView* View() const { return view_; }
    UcpLayoutSkinPainter& Painter() { return painter_; }
    virtual void DrawHeader(UcpDrawDescriptor* descriptor);

    virtual void MouseDown(Qt::MouseButton button, Qt::KeyboardModifiers modifiers, int x, int y);
    virtual void MouseMove(Qt::KeyboardModifiers modifiers, int x, int y);
    virtual void MouseUp(Qt::MouseButton button, Qt::KeyboardModifiers modifiers, int x, int y);
    virtual void MouseDblClick(Qt::MouseButton, Qt::KeyboardModifiers, int /*x*/, int /*y*/) {}
    virtual void MouseEnter(int /*x*/, int /*y*/) {}
    virtual void MouseLeave();
    /// The release won't come: ends press, drag and capture, without a click.
    void CancelPress();
    virtual QString GetHintText(int x, int y) const;
    virtual void DoShowHint(int x, int y);

    virtual void ColumnChanged(const UcpEventDescription* description);
    virtual void ColumnsChanged(const UcpEventDescription* description);

protected:
    virtual void DrawHeaderCaption(UcpDrawDescriptor* descriptor, int index);
    virtual void SetCapture();
    virtual void ReleaseCapture();

private:
    friend class UcpColumn;

    void renumber(int oldIndex, int newIndex);
    void setHotColumn(int index);
    void setDividerColumn(int index);
    void SetDragCursor(bool on);

    UcpStackView* view_;
    std::vector<UcpColumn*> columns_;
    bool forwardSort_ = true;
    int sortedColumn_ = -1;
    int minColumnWidth_ = 10;
    int pressedColumn_ = -1, hotColumn_ = -1, dividerColumn_ = -1, trackedColumn_ = -1;
    int trackStartX_ = -1, trackStartWidth_ = 0;
    QRect headerArea_;
    Qt::CursorShape savedCursor_ = Qt::ArrowCursor;
    UcpLayoutSkinPainter painter_;
};

}  // namespace folioport::itemview
