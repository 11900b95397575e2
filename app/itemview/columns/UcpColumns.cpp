/*
 * Keeps the order of a table's columns, draws their header and turns mouse input there into clicks
 * and width changes. Each insertion, removal or move ends in changed(), which shifts the
 * remembered indices and tells the view. For the mouse, hover() notes the header and the divider
 * under the pointer, MouseDown makes one of them the pressed or the tracked column, and
 * CancelPress ends both kinds of press. Header positions start from columnsLeft(), so they follow
 * the view's horizontal scrolling.
 */
#include "app/itemview/columns/UcpColumns.h"

#include <QPainter>
#include <algorithm>
#include <cstdlib>
#include <utility>

#include "app/controls/drawChevron.h"
#include "app/itemview/columns/UcpColumn.h"
#include "app/itemview/columns/UcpColumnsChangeEventDesc.h"
#include "app/itemview/container/UcpContainer.h"
#include "app/itemview/container/UcpDrawDescriptor.h"
#include "app/itemview/container/raiseEvent.h"
#include "app/itemview/container/rectangles.h"
#include "app/itemview/model/followIndex.h"
#include "app/itemview/views/UcpStackView.h"
#include "app/itemview/views/drawCaption.h"

namespace folioport::itemview {
namespace {

// With a pen one pixel wide, drawRect covers one column and one row more than its rectangle. The
// height is cut for that, the width is not.
void drawPlainHeader(QPainter& painter, const QRect& cell, bool isPressed) {
    painter.setPen(Qt::black);
    painter.setBrush(isPressed ? QColor(Qt::white) : QColor(192, 192, 192));
    painter.drawRect(cell.adjusted(0, 0, 0, -1));  // neighbours share a line
}

}  // namespace

UcpColumns::~UcpColumns() {
    for (UcpColumn* column : columns_) {
        // Cleared before the delete, or the column's destructor would call remove() and change the
        // list during this loop.
        column->owner_ = nullptr;
        if (allowColumnsDestroying_) delete column;
    }
}

void UcpColumns::SetMinColumnWidth(int width) {
    if (width <= 0 || width == minColumnWidth_) return;
    // Stored before the loop, because SetWidth reads it. Raising it from 10 to 40 makes a column
    // of 30 grow to 40 and leaves one of 80 alone.
    minColumnWidth_ = width;
    for (UcpColumn* column : columns_) column->SetWidth(std::max(column->Width(), width));
    Invalidate();
}

void UcpColumns::SetSortedColumn(int index) {
    index = std::max(index, -1);
    if (index == sortedColumn_ || index >= GetCount()) return;
    sortedColumn_ = index;
    Invalidate();
    if (index < 0) return;
    // Set before the event, so that its handler finds the new column sorted forward.
    forwardSort_ = true;
    bool accept = false;
    raiseEvent(view_->OnSortColumn, view_, index, accept);
}

void UcpColumns::SetForwardSort(bool forward) {
    if (forward == forwardSort_ || sortedColumn_ < 0) return;
    // Without a handler the direction just changes. With one, accept starts as false, so the
    // handler has to agree, and while it runs ForwardSort() still gives the old direction.
    if (view_->OnSortColumn) {
        const QPointer self(this);
        bool accept = false;
        raiseEvent(view_->OnSortColumn, view_, sortedColumn_, accept);
        if (!self || !accept) return;
    }
    forwardSort_ = forward;
    ColumnsChanged(nullptr);
}

int UcpColumns::Add(UcpColumn* column) {
    Insert(GetCount(), column);
    // Looked up rather than counted, so a column that Insert refused because it is null or in
    // another list gives −1.
    return IndexOf(column);
}

void UcpColumns::Insert(int index, UcpColumn* column) {
    if (!column || column->Owner() || index < 0 || index > GetCount()) return;
    column->owner_ = this;
    // Written directly, without a notice of its own: the column's arrival is told below.
    column->width_ = std::max(column->width_, minColumnWidth_);
    columns_.insert(columns_.begin() + index, column);
    changed(-1, index);
}

void UcpColumns::Delete(int index) {
    if (GetItem(index)) remove(index, allowColumnsDestroying_);
}

// Needs a valid index. Delete comes here, and so does the destructor of a column that still has an
// owner, with destroy false.
void UcpColumns::remove(int index, bool destroy) {
    UcpColumn* column = columns_[index];
    columns_.erase(columns_.begin() + index);
    // Cleared before the delete, so that the destructor doesn't come back here.
    column->owner_ = nullptr;
    if (destroy) delete column;
    changed(index, -1);
}

void UcpColumns::Clear() {
    while (!columns_.empty()) Delete(0);
}

void UcpColumns::Move(int from, int to) {
    if (!GetItem(from) || !GetItem(to)) return;
    UcpColumn* column = columns_[from];
    columns_.erase(columns_.begin() + from);
    // `to` is the place in the finished list: with A, B, C, Move(0, 2) leaves B, C after the erase
    // and gives B, C, A.
    columns_.insert(columns_.begin() + to, column);
    changed(from, to);
}

// Runs after the list has changed, so the view finds the new order when it is told.
void UcpColumns::changed(int oldIndex, int newIndex) {
    for (int* index : {&sortedColumn_, &pressedColumn_, &hotColumn_, &dividerColumn_, &trackedColumn_})
        *index = followIndex(*index, oldIndex, newIndex);
    // A press whose column is gone ends here. With no button down CancelPress returns at once.
    if (pressedColumn_ < 0 && trackedColumn_ < 0) CancelPress();
    const UcpColumnsChangeEventDesc description(oldIndex, newIndex);
    ColumnsChanged(&description);
}

int UcpColumns::IndexOf(const UcpColumn* column) const {
    const auto found = std::ranges::find(columns_, column);
    return found == columns_.end() ? -1 : static_cast<int>(found - columns_.begin());
}

UcpColumn* UcpColumns::GetItem(int index) const { return index >= 0 && index < GetCount() ? columns_[index] : nullptr; }

// Start with −1 to get the first visible column; −1 also means that none follows.
int UcpColumns::FindNextVisibleColumnIndex(int index) const {
    do ++index;
    while (index < GetCount() && !columns_[index]->Visible());
    return index < GetCount() ? index : -1;
}

int UcpColumns::FindPrevVisibleColumnIndex(int index) const {
    do --index;
    while (index >= 0 && !columns_[index]->Visible());
    // The loop stops at −1 by itself when none is left. Starting with GetCount() gives the last
    // visible column.
    return index;
}

int UcpColumns::GetColumnPosition(int index) const { return GetItem(index) ? widthBefore(index) : 0; }
int UcpColumns::GetColumnsWidth() const { return widthBefore(GetCount()); }

int UcpColumns::widthBefore(int end) const {
    int width = 0;
    for (int index = 0; index < end; ++index)
        if (columns_[index]->Visible()) width += columns_[index]->Width();
    return width;
}

int UcpColumns::columnsLeft() const { return view_->VisibleItemsRect().x() - view_->ScrollOffsetX(); }

UcpColumn* UcpColumns::GetColumnAt(int x, int y) const {
    if (!PointInHeaderArea(x, y)) return nullptr;
    int right = columnsLeft();
    for (UcpColumn* column : columns_) {
        if (!column->Visible()) continue;
        right += column->Width();
        // An edge belongs to the column on its left: with widths 50 and 30 from 0, x = 50 is the
        // first and 51 the second. A point left of the first column counts as the first, whose
        // header is drawn over that margin.
        if (x <= right) return column;
    }
    return nullptr;
}

bool UcpColumns::PointInHeaderArea(int x, int y) const {
    view_->ensureLayout();
    return !headerArea_.isEmpty() && UcpPointInRect(headerArea_, {x, y});
}

int UcpColumns::dividerAt(int x, int y) const {
    int found = -1;
    if (!allowColumnResize_ || !PointInHeaderArea(x, y)) return found;
    int right = columnsLeft();
    for (int index = 0; index < GetCount(); ++index) {
        if (!columns_[index]->Visible()) continue;
        right += columns_[index]->Width();
        // The search goes on after a hit, so the last divider in reach wins. With edges at 50 and
        // 60 and an interval of 7, x = 55 takes the one at 60.
        if (std::abs(x - right) <= dividerInterval_) found = index;
    }
    return found;
}

void UcpColumns::MouseDown(Qt::MouseButton button, Qt::KeyboardModifiers, int x, int y) {
    // While one button is down, others are ignored.
    if (pressedButton_ != Qt::NoButton) return;
    // Must come before SetCapture, since hover() leaves the divider as it was while the view has a
    // capture owner.
    hover(x, y);
    if (!SetCapture()) return;
    pressedButton_ = button;
    // The middle button presses the header even on a divider. pressedColumn_ may become −1 here,
    // right of the last column.
    if (dividerColumn_ < 0 || button == Qt::MiddleButton) {
        pressedColumn_ = hotColumn_;
        Invalidate();
        return;
    }
    trackedColumn_ = dividerColumn_;
    trackStartX_ = x;
    trackStartWidth_ = columns_[trackedColumn_]->Width();
    raiseEvent(OnColumnTrack, view_, trackedColumn_, trackStartWidth_, TSectionTrackState::tsTrackBegin);
}

void UcpColumns::MouseMove(Qt::KeyboardModifiers, int x, int y) {
    if (trackedColumn_ < 0) return hover(x, y);
    UcpColumn* column = columns_[trackedColumn_];
    // Reckoned from where the drag began, not from the last move, so the edge finds the pointer
    // again after the minimum held it back. A drag from x = 200 at width 50 gives 80 at x = 230,
    // and the minimum at x = 120.
    const int width = std::max(x - trackStartX_ + trackStartWidth_, minColumnWidth_);
    if (width == column->Width()) return;
    column->SetWidth(width);
    raiseEvent(OnColumnTrack, view_, trackedColumn_, width, TSectionTrackState::tsTrackMove);
}

void UcpColumns::MouseUp(Qt::MouseButton button, Qt::KeyboardModifiers, int x, int y) {
    if (button != pressedButton_) return;
    // Kept here because CancelPress resets it. After a drag it is −1, so letting go of a divider
    // is no click.
    const int pressed = pressedColumn_;
    const QPointer self(this);
    CancelPress();
    if (!self) return;
    // Finds the header under the pointer anew; a click needs the press and the release on the same
    // one.
    hover(x, y);
    if (pressed >= 0 && pressed == hotColumn_) raiseEvent(OnClick, view_, pressed);
}

void UcpColumns::MouseLeave() {
    // A drag goes on outside the view, so its column stays marked.
    if (trackedColumn_ < 0) hover(-1, -1);
}

void UcpColumns::CancelPress() {
    // Makes a second call do nothing, also one that comes while the capture is being released.
    if (std::exchange(pressedButton_, Qt::NoButton) == Qt::NoButton) return;
    pressedColumn_ = -1;
    // The fields are reset before anything outside is called, and the index is kept for the
    // closing event.
    const int tracked = std::exchange(trackedColumn_, -1);
    ReleaseCapture();
    view_->InvalidateViewportParams();
    if (tracked >= 0)
        raiseEvent(OnColumnTrack, view_, tracked, columns_[tracked]->Width(), TSectionTrackState::tsTrackEnd);
}

// Notes what is under the mouse. While a header is pressed the divider stays out of it.
void UcpColumns::hover(int x, int y) {
    const int hot = IndexOf(GetColumnAt(x, y));
    if (std::exchange(hotColumn_, hot) != hot) Invalidate();
    if (view_->CaptureOwner()) return;
    const int divider = dividerAt(x, y);
    if (std::exchange(dividerColumn_, divider) != divider) view_->CheckCursorPointer(x, y);
}

Qt::CursorShape UcpColumns::GetCursorAt(int x, int y, bool& handled) {
    handled = PointInHeaderArea(x, y);
    // Goes by the divider that hover() noted, not by x and y, so the cursor stays the same during
    // a drag.
    return handled && dividerColumn_ >= 0 ? Qt::SplitHCursor : Qt::ArrowCursor;
}

QString UcpColumns::GetHintText(int x, int y) {
    const UcpColumn* column = GetColumnAt(x, y);
    return column ? column->Hint() : QString();
}

void UcpColumns::SetSkinData(controls::Skin* skin) {
    // The painter keeps a skin of its own, so each of the three skin calls goes to it as well as
    // to the base class.
    painter_.SetSkinData(skin);
    UcpViewPart::SetSkinData(skin);
}

void UcpColumns::SetSkinDataName(const QString& name) {
    painter_.SetSkinDataName(name);
    UcpViewPart::SetSkinDataName(name);
}

void UcpColumns::ChangeSkinData() {
    painter_.ChangeSkinData();
    UcpViewPart::ChangeSkinData();
}

void UcpColumns::ColumnChanged(const UcpEventDescription* description) { view_->OnColumnChanged(description); }
void UcpColumns::ColumnsChanged(const UcpEventDescription* description) { view_->OnColumnsChanged(description); }

UcpView* UcpColumns::viewOfSubControls() { return view_; }

void UcpColumns::DrawHeader(UcpDrawDescriptor* descriptor) {
    const bool isSkinned = SkinData() && !SkinDataName().isEmpty();
    const bool isDisabled = view_->Container() && !view_->Container()->isEnabled();
    const QString prefix = QStringLiteral("Views.%1.ColumnHeader.").arg(view_->SkinPrefix());
    const QRect whole = descriptor->GetDrawRect();
    // Left of the first column its header fills the margin of the items.
    int left = whole.x(), columnLeft = whole.x() + view_->VisibleItemsRect().x();
    if (isSkinned) {
        painter_.BeginLayout({}, *descriptor);
        painter_.BeginRowAbs(0);
    }
    for (int index = 0; index < GetCount(); ++index) {
        if (!columns_[index]->Visible()) continue;
        // The cell starts at left, its caption at columnLeft. They differ for the first visible
        // column only: with an items margin of 4 and a width of 50 the cell goes from 0 to 54 and
        // the caption has 4 to 54.
        const int right = columnLeft + columns_[index]->Width();
        QRect cell = rectOfEdges(left, whole.y(), right, bottomOf(whole));
        if (isSkinned) {
            UcpStateFlags state;
            // Disabled outweighs the mouse. A pressed header looks pressed only while the pointer
            // is over it.
            if (isDisabled)
                state = sfDisabled;
            else if (index == hotColumn_)
                state = index == pressedColumn_ ? sfActivated | sfPressed : UcpStateFlags(sfActivated);
            painter_.ChangePrefix(prefix + UcpStateToNamePrefix(state));
            painter_.SplitAbs(cell.width());
            // A skin part without a client area leaves the caption the whole cell.
            if (!painter_.LastClientRect().isEmpty()) cell = painter_.LastClientRect();
            cell.adjust(columnLeft - left, 0, 0, 0);
        } else {
            drawPlainHeader(descriptor->painter(), cell, index == pressedColumn_);
            cell.setLeft(columnLeft);
        }
        descriptor->PushState();
        descriptor->GetDrawRect() = cell;
        DrawHeaderCaption(descriptor, index);
        descriptor->PopState();
        left = columnLeft = right;
    }
    if (isSkinned) {
        // What is left of the row has no column, so it takes the plain or the disabled look.
        painter_.ChangePrefix(prefix + UcpStateToNamePrefix(isDisabled ? sfDisabled : UcpStateFlags()));
        painter_.EndRow();
        painter_.EndLayout();
    } else if (left < rightOf(whole)) {
        drawPlainHeader(descriptor->painter(), rectOfEdges(left, whole.y(), rightOf(whole), bottomOf(whole)), false);
    }
}

void UcpColumns::DrawHeaderCaption(UcpDrawDescriptor* descriptor, int index) {
    const UcpColumn* column = GetItem(index);
    if (!column) return;
    const bool isDisabled = view_->Container() && !view_->Container()->isEnabled();
    QColor color = Qt::black;
    if (SkinData()) color = isDisabled ? SkinData()->colors().disabledText : SkinData()->colors().text;
    QRect room = descriptor->GetDrawRect();
    if (index == sortedColumn_) {  // its arrow stands where the caption doesn't begin
        constexpr int arrow = 14;
        const bool isLeft = column->Alignment() == TAlignment::taRightJustify;
        const QPointF centre(isLeft ? room.x() + arrow / 2.0 : rightOf(room) - arrow / 2.0,
                             room.y() + room.height() / 2.0);
        // Up to a width of 28 the arrow is left out and the caption keeps all the room. In a
        // left-aligned cell from 0 to 60 the arrow's centre is at 53 and the caption ends at 46.
        if (room.width() > 2 * arrow) {
            controls::drawChevron(descriptor->painter(), centre, forwardSort_ ? Qt::UpArrow : Qt::DownArrow, color);
            room.adjust(isLeft ? arrow : 0, 0, isLeft ? 0 : -arrow, 0);
        }
    }
    descriptor->painter().setPen(color);
    drawCaption(descriptor->painter(), room, column->Caption(), column->Alignment(), column->Margin());
}

}  // namespace folioport::itemview
