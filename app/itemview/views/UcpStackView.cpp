/*
 * Lays items out as rows and, when columns are in use, can put a header strip above them. The
 * strip's height is taken off the background rectangle, so the rows begin below it. The columns
 * object is made on first use and is given the header area again whenever the bounds are updated.
 * Mouse input goes to the columns while the mouse is in the header or they hold the capture,
 * otherwise to the base class. Handlers run on the way may destroy the view, hence the `QPointer`
 * checks between steps.
 */
#include "app/itemview/views/UcpStackView.h"

#include <QPointer>
#include <algorithm>

#include "app/controls/SkinScrollBar.h"
#include "app/itemview/columns/UcpColumn.h"
#include "app/itemview/columns/UcpColumnChangeEventDesc.h"
#include "app/itemview/columns/UcpColumns.h"
#include "app/itemview/container/UcpContainer.h"
#include "app/itemview/container/UcpDrawDescriptor.h"
#include "app/itemview/container/raiseEvent.h"
#include "app/itemview/container/rectangles.h"

namespace folioport::itemview {

UcpStackView::UcpStackView(QObject* parent) : LinesView(parent) {}
UcpStackView::~UcpStackView() = default;

void UcpStackView::setOption(bool& member, bool value) {
    if (member == value) return;
    member = value;
    InvalidateViewportParams();
}

// Columns

UcpColumns* UcpStackView::GetColumns() {
    if (!columns_) {
        columns_ = CreateColumns();
        // Skin settings made before the columns existed are caught up here; later ones are
        // forwarded by the setters below, which don't create columns just for that.
        columns_->SetSkinData(SkinData());
        columns_->SetSkinDataName(SkinDataName());
        columns_->SetHeaderArea(ComputeHeaderArea());
    }
    return columns_.get();
}

std::unique_ptr<UcpColumns> UcpStackView::CreateColumns() { return std::make_unique<UcpColumns>(this); }

int UcpStackView::GetColumnsWidth() { return GetColumns()->GetColumnsWidth(); }

int UcpStackView::GetColumnOffset(int column) {
    if (column < 0 || column >= GetColumns()->GetCount()) return 0;
    // A column at 120, with items starting at x = 4 and the view scrolled by 30, begins at 94.
    return GetColumns()->GetColumnPosition(column) + VisibleItemsRect().x() - ScrollOffsetX();
}

void UcpStackView::OnColumnChanged(const UcpEventDescription* description) {
    const auto* change = dynamic_cast<const UcpColumnChangeEventDesc*>(description);
    // Width and visibility alter the row width, so they need a new layout; for other changes a
    // repaint is enough.
    if (change && (change->Kind == UcpChangeKind::ColumnWidth || change->Kind == UcpChangeKind::ColumnVisible))
        InvalidateViewportParams();
    else
        Invalidate();
}

void UcpStackView::OnColumnsChanged(const UcpEventDescription* description) {
    // Without a description only a repaint follows.
    description ? InvalidateViewportParams() : Invalidate();
}

void UcpStackView::SetSkinData(controls::Skin* skin) {
    if (columns_) columns_->SetSkinData(skin);
    LinesView::SetSkinData(skin);
}

void UcpStackView::SetSkinDataName(const QString& name) {
    if (columns_) columns_->SetSkinDataName(name);
    LinesView::SetSkinDataName(name);
}

void UcpStackView::ChangeSkinData() {
    if (columns_) columns_->ChangeSkinData();
    LinesView::ChangeSkinData();
}

// Layout

QRect UcpStackView::ComputeHeaderArea() {
    if (!isHeaderShown()) return {};
    // The base version is called on purpose: this class's own override has already cut the header
    // off.
    const QRect area = LinesView::ComputeBackgroundRect();
    return {area.x(), area.y(), area.width(), columnHeaderHeight_};
}

QRect UcpStackView::ComputeBackgroundRect() {
    const QRect area = LinesView::ComputeBackgroundRect();
    // The cut is limited to the height there is: an area 12 high under a header of 20 ends with
    // height 0, not -8.
    return isHeaderShown() ? area.adjusted(0, std::min(columnHeaderHeight_, area.height()), 0, 0) : area;
}

void UcpStackView::measureItems(LineLayout& lines, const QRect& itemsRect) {
    int width = autoItemWidth_ ? itemsRect.width() : itemWidth_;
    if (useColumns_) {
        width = GetColumnsWidth();
        // Columns of 300 in a view of 500 give rows of 300, or 500 with `autoItemWidthByColumns_`
        // off; columns of 700 give 700 either way.
        if (!autoItemWidthByColumns_) width = std::max(width, itemsRect.width());
    }
    // Keeps the width positive when the columns or the view have none.
    lines.itemWidth = std::max(width, 1);
    lines.itemHeight = itemHeight_;
    lines.lineSpacing = lineSpacing_;
}

int UcpStackView::contentWidth(const LineLayout& lines) { return lines.itemWidth + ItemsOffsets().Left; }

void UcpStackView::UpdateItemsBound() {
    LinesView::UpdateItemsBound();
    if (columns_) columns_->SetHeaderArea(ComputeHeaderArea());
}

void UcpStackView::ComputeScrollRangesX(int& range, int& page) {
    // While a column is being resized the range may not fall below what the page now covers:
    // offset 100 with page 400 keeps it at 499 or more.
    LinesView::ComputeScrollRangesX(range, page);
    // A column that is made narrower must not slip away from the mouse.
    if (columns_ && columns_->GetIsColumnTracking()) range = std::max(range, ScrollOffsetX() + page - 1);
}

void UcpStackView::DrawAfterItems(UcpDrawDescriptor* descriptor) {
    LinesView::DrawAfterItems(descriptor);
    if (!isHeaderShown() || !collection() || !itemView()) return;
    const QRect header = ComputeHeaderArea();
    descriptor->PushState();
    // The header scrolls sideways with the rows but still reaches the view's right edge. With the
    // header from 0 to 500, columns of 700, no left offset and a scroll of 150, it is drawn from
    // -150 to 550.
    descriptor->GetDrawRect() = rectOfEdges(
        header.x() - ScrollOffsetX(), header.y(),
        std::max(rightOf(header), GetColumnsWidth() + ItemsOffsets().Left - ScrollOffsetX()), bottomOf(header));
    GetColumns()->DrawHeader(descriptor);
    descriptor->PopState();
}

// Mouse. What concerns the header goes to the columns.

bool UcpStackView::isInHeader(int x, int y) {
    // A true result means `GetColumns` has run, so callers use `columns_` without a null check.
    ensureLayout();
    return isHeaderShown() && GetColumns()->PointInHeaderArea(x, y);
}

Qt::CursorShape UcpStackView::GetCursorAt(int x, int y, bool& handled) {
    return isInHeader(x, y) ? columns_->GetCursorAt(x, y, handled) : LinesView::GetCursorAt(x, y, handled);
}

void UcpStackView::DispatchMouseDown(Qt::MouseButton button, Qt::KeyboardModifiers shift, int x, int y) {
    if (!isInHeader(x, y)) return LinesView::DispatchMouseDown(button, shift, x, y);
    mouseInHeader_ = true;  // a finger presses without having moved there
    columns_->DoMouseDown(button, shift, x, y);
}

void UcpStackView::DispatchMouseMove(Qt::KeyboardModifiers shift, int x, int y) {
    const QPointer<UcpStackView> self(this);
    // Moves captured by anything other than the columns skip the header logic.
    if (isHeaderShown() && (!CaptureOwner() || CaptureOwner() == GetColumns())) {
        // `wasInHeader` gets the old value, which lets the columns hear of the leave once, on the
        // move that crosses out.
        const bool wasInHeader = std::exchange(mouseInHeader_, isInHeader(x, y));
        if (mouseInHeader_ || CaptureOwner())
            columns_->DoMouseMove(shift, x, y);
        else if (wasInHeader)
            columns_->DoMouseLeave();
        // The base still gets moves over the header, unless the view is gone or the mouse is
        // captured.
        if (!self || CaptureOwner()) return;
    }
    LinesView::DispatchMouseMove(shift, x, y);
}

void UcpStackView::DispatchMouseUp(Qt::MouseButton button, Qt::KeyboardModifiers shift, int x, int y) {
    // The capture decides, not the place: a release over the rows still reaches columns that hold
    // it.
    if (columns_ && CaptureOwner() == columns_.get())
        columns_->DoMouseUp(button, shift, x, y);
    else
        LinesView::DispatchMouseUp(button, shift, x, y);
}

void UcpStackView::DispatchMouseDblClick(Qt::MouseButton button, Qt::KeyboardModifiers shift, int x, int y) {
    if (!isInHeader(x, y)) return LinesView::DispatchMouseDblClick(button, shift, x, y);
    const QPointer<UcpStackView> self(this);
    const int divider = columns_->DividerColumn();
    if (divider >= 0 && OnColumnFitSizeRequest) {
        int width = columns_->GetItem(divider)->Width();
        raiseEvent(OnColumnFitSizeRequest, this, divider, width);
        if (!self) return;
        // The column is looked up again because the handler may have removed it; a width of 0 or
        // less leaves it as it was.
        if (UcpColumn* column = columns_->GetItem(divider); column && width > 0) column->SetWidth(width);
        columns_->DoMouseMove(shift, x, y);  // another divider may be under the mouse now
    }
    if (self) columns_->DoMouseDblClick(button, shift, x, y);
}

void UcpStackView::DispatchMouseLeave() {
    const QPointer<UcpStackView> self(this);
    // The flag is set only after `isInHeader` returned true, so `columns_` exists here; it is
    // cleared before the call.
    if (std::exchange(mouseInHeader_, false)) columns_->DoMouseLeave();
    if (self) LinesView::DispatchMouseLeave();
}

void UcpStackView::DispatchShowHint(int x, int y) {
    isInHeader(x, y) ? columns_->DoShowHint(x, y) : LinesView::DispatchShowHint(x, y);
}

void UcpStackView::CancelPress() {
    const QPointer<UcpStackView> self(this);
    if (columns_) columns_->CancelPress();
    if (self) LinesView::CancelPress();
}

}  // namespace folioport::itemview
