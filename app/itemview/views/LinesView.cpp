/*
 * Shows items in lines, plain or by groups, and turns points, keys and scroll requests into item
 * positions. ComputeItemsBound fills lines_, whose coordinates begin at the first line or header;
 * origin() shifts them into the view for drawing, and points back for hit tests. Without groups a
 * position carries the collection index and group 0, so that one path can serve both modes. Keys
 * first work out a target, then focus, select and scroll to it. Focus, selection and expanding may
 * end the view, so a QPointer is asked before it is used again.
 */
#include "app/itemview/views/LinesView.h"

#include <QPointer>
#include <algorithm>
#include <limits>

#include "app/controls/SkinScrollBar.h"
#include "app/itemview/container/UcpContainer.h"
#include "app/itemview/container/UcpDrawDescriptor.h"
#include "app/itemview/container/UcpInvalidateInfoItem.h"
#include "app/itemview/container/UcpItemView.h"
#include "app/itemview/container/rectangles.h"
#include "app/itemview/groups/UcpGroup.h"
#include "app/itemview/groups/UcpGroupHeaderView.h"
#include "app/itemview/groups/UcpGroupedCollection.h"
#include "app/itemview/groups/UcpGroups.h"
#include "app/itemview/groups/UcpInvalidateInfoItemGrouped.h"
#include "app/itemview/groups/UcpSelectedItemsGrouped.h"
#include "app/itemview/model/UcpItem.h"

namespace folioport::itemview {

void LinesView::SetShowInGroups(bool show) {
    if (show == showInGroups_) return;
    showInGroups_ = show;
    // An anchor is an index in one mode and a group position in the other, so neither is kept
    // across the change.
    SetSelectionAnchor(-1);
    SetGroupedSelectionAnchor({});
    InvalidateViewportParams();
}

void LinesView::setSize(int& member, int size, int least) {
    if (size == member || size < least) return;
    member = size;
    InvalidateViewportParams();
}

// Layout

QRect LinesView::ComputeBackgroundRect() {
    UcpContainer* container = Container();
    if (!container) return {};
    QRect area = container->rect();
    const auto* horizontal = container->HorizontalScrollBar();
    const auto* vertical = container->VerticalScrollBar();
    if (!horizontal->isHidden()) area.setHeight(area.height() - horizontal->height());
    if (!vertical->isHidden()) area.setWidth(area.width() - vertical->width());
    return area;
}

QRect LinesView::ComputeVisibleItemsRect() {
    const QRect area = ComputeVisibleArea();
    const UcpItemsOffsets& offsets = ItemsOffsets();
    // Offsets larger than the area give an empty rectangle, not a reversed one: from 0 to 100 with
    // offsets 80 and 40, left is 80 and right becomes max(80, 60) = 80.
    const int left = std::min(area.x() + offsets.Left, rightOf(area));
    const int top = std::min(area.y() + offsets.Top, bottomOf(area));
    return rectOfEdges(left, top, std::max(left, rightOf(area) - offsets.Right),
                       std::max(top, bottomOf(area) - offsets.Bottom));
}

QSize LinesView::ComputeItemsBound() {
    lines_.clear();
    // Header and gaps, and what measureItems may change in lines_, have to be in place before
    // addGroup, which works out tops and bottoms from them.
    lines_.headerHeight = showInGroups_ ? groupHeaderHeight_ : 0;
    lines_.beforeSpacing = showInGroups_ ? groupBeforeSpacing_ : 0;
    lines_.afterSpacing = showInGroups_ ? groupAfterSpacing_ : 0;
    measureItems(lines_, ComputeVisibleItemsRect());
    if (!collection()) return {0, 0};
    if (showInGroups_ && groups()) {
        // Hidden groups leave a gap in the numbers, so i is kept as the index and not the place in
        // lines_. Collapsed groups enter with 0 items and take up just their header.
        for (int i = 0; i < groups()->GetCount(); ++i)
            if (const UcpGroup* group = groups()->GetItem(i); group && group->Visible())
                lines_.addGroup(i, group->Expanded() ? group->GetItemsCount() : 0);
    } else if (!showInGroups_) {
        lines_.addGroup(0, collection()->GetCount());
    }
    if (lines_.groups().empty()) return {0, 0};
    return {contentWidth(lines_), lines_.height() + ItemsOffsets().Top + ItemsOffsets().Bottom};
}

int LinesView::ComputeGroupHeight(UcpGroup* group) {
    if (!group || !group->Visible()) return 0;
    return lines().groupHeight(group->Expanded() ? group->GetItemsCount() : 0);
}

UcpGroups* LinesView::groups() const { return groupedCollection() ? groupedCollection()->GetGroups() : nullptr; }

PositionSelection LinesView::selection() { return {GetSelectedItems(), showInGroups_}; }

// Places

/// Where the first line begins in the view.
QPoint LinesView::origin() { return VisibleItemsRect().topLeft() - QPoint(ScrollOffsetX(), ScrollOffsetY()); }

UcpGroupedItemInfo LinesView::positionAt(int x, int y, QRect* rect) {
    // Outside the visible area nothing is hit, and rect stays as it was. Inside, the origin is
    // subtracted: if the items' area begins at (10, 5) and the view is scrolled down by 200, the
    // origin is (10, -195) and a point (15, 30) becomes (5, 225).
    if (!UcpPointInRect(VisibleArea(), {x, y})) return {};
    const UcpGroupedItemInfo position = lines().itemAt(QPoint(x, y) - origin(), gapHits());
    if (rect && position.ItemIndex >= 0) *rect = lines_.itemRect(position).translated(origin());
    return position;
}

UcpItem* LinesView::itemAt(UcpGroupedItemInfo position) {
    if (!collection()) return nullptr;
    if (!showInGroups_) return collection()->GetItem(position.ItemIndex);
    return groups() ? collection()->GetItem(groupedCollection()->TranslateIndexToGlobal(position)) : nullptr;
}

int LinesView::itemsIn(int group) {
    // Group 0 stands for the whole collection here. With groups, collapsed ones are counted in
    // full, unlike in lines_, where they hold 0 items.
    if (!showInGroups_) return collection() && group == 0 ? collection()->GetCount() : 0;
    const UcpGroup* found = groups() ? groups()->GetItem(group) : nullptr;
    return found ? found->GetItemsCount() : 0;
}

UcpItem* LinesView::GetItemAt(int x, int y, QRect* rect) { return itemAt(positionAt(x, y, rect)); }

UcpGroupedItemInfo LinesView::GetItemAtGrouped(int x, int y, QRect* rect) {
    return showInGroups_ ? positionAt(x, y, rect) : UcpGroupedItemInfo();
}

QRect LinesView::GetItemRect(int index) {
    return showInGroups_ ? QRect() : lines().itemRect({index, 0}).translated(origin());
}

QRect LinesView::GetItemRectGrouped(UcpGroupedItemInfo position) {
    return showInGroups_ ? lines().itemRect(position).translated(origin()) : QRect();
}

UcpGroup* LinesView::GetGroupAt(int /*x*/, int y, bool headerOnly, QRect& rect) {
    const QRect area = VisibleArea();
    if (!showInGroups_ || !groups() || y < area.y() || y > bottomOf(area)) return nullptr;
    const int contentY = y - origin().y();
    const auto group = lines().groupFrom(contentY);
    // A point in the gap above a group finds that group by its bottom, yet belongs to none.
    if (group == lines_.groups().end() || contentY < group->top) return nullptr;
    const bool inHeader = contentY - group->top <= groupHeaderHeight_;
    if (headerOnly && !inHeader) return nullptr;
    const int height = inHeader ? groupHeaderHeight_ : group->bottom - group->top;
    rect = QRect(0, group->top, headerWidth(), height).translated(origin());
    return groups()->GetItem(group->index);
}

int LinesView::FindPrevGroupIndex(int group) { return lines().previousOpenGroup(group); }
int LinesView::FindNextGroupIndex(int group) { return lines().nextOpenGroup(group); }

// Drawing

std::vector<std::unique_ptr<UcpInvalidateInfo>> LinesView::visibleParts(UcpItem* item) {
    if (!showInGroups_ || !groups()) return UcpGroupedView::visibleParts(item);
    std::vector<std::unique_ptr<UcpInvalidateInfo>> parts;
    // An item may stand in several groups and then needs a part for each place where it can be
    // seen.
    for (const UcpGroupedItemInfo position : groupedCollection()->positionsOf(item)) {
        const UcpGroup* group = groups()->GetItem(position.GroupIndex);
        if (!group->Visible() || !group->Expanded()) continue;
        if (auto part = UcpInvalidateInfoItemGrouped::Create(position, GetItemRectGrouped(position) & VisibleArea()))
            parts.push_back(std::move(part));
    }
    return parts;
}

void LinesView::DrawItems(UcpDrawDescriptor* descriptor) {
    if (!collection() || !itemView()) return;
    // A request that names one item draws just that, provided that it fits the mode. One of the
    // other kind falls through, and all visible items are drawn.
    if (const auto* info = dynamic_cast<const UcpInvalidateInfoItem*>(descriptor->invalidateInfo())) {
        if (!showInGroups_) return drawItem(*descriptor, {info->Index(), 0}, GetItemRect(info->Index()));
    } else if (const auto* grouped = dynamic_cast<const UcpInvalidateInfoItemGrouped*>(descriptor->invalidateInfo())) {
        if (showInGroups_) return drawItem(*descriptor, grouped->Info(), GetItemRectGrouped(grouped->Info()));
    }

    const QPoint start = origin();
    const int top = VisibleArea().y() - start.y();
    const int bottom = bottomOf(VisibleArea()) - start.y();
    for (auto group = lines().groupFrom(top); group != lines_.groups().end() && group->top < bottom; ++group) {
        const int itemsTop = lines_.itemsTop(group->top);
        // Starts with the first line that can reach into view: 130 below the first line's top,
        // with steps of 60 and 3 in a line, 130 / 60 * 3 = 6 skips the items 0 to 5.
        for (int i = std::max(top - itemsTop, 0) / lines_.lineStep() * lines_.itemsInLine; i < group->items; ++i) {
            const QRect rect = lines_.itemRect(itemsTop, i);
            // Items and groups come from top to bottom, so nothing after this one can be in view.
            if (rect.y() >= bottom) return;
            drawItem(*descriptor, {i, group->index}, rect.translated(start));
        }
    }
}

void LinesView::drawItem(UcpDrawDescriptor& descriptor, UcpGroupedItemInfo position, const QRect& rect) {
    UcpItem* item = itemAt(position);
    if (!item || !itemView()) return;
    descriptor.PushState();
    descriptor.GetDrawRect() = rect;
    itemView()->DrawItem(item, &descriptor,
                         showInGroups_ ? GetItemStateGrouped(position, rect) : GetItemState(position.ItemIndex, rect));
    descriptor.PopState();
}

void LinesView::DrawAfterItems(UcpDrawDescriptor* descriptor) {
    if (showInGroups_ && groups() && GroupHeaderView()) drawHeaders(*descriptor);
    UcpGroupedView::DrawAfterItems(descriptor);
}

void LinesView::drawHeaders(UcpDrawDescriptor& descriptor) {
    const QPoint start = origin();
    const int bottom = bottomOf(VisibleArea()) - start.y();
    for (auto group = lines().groupFrom(VisibleArea().y() - start.y());
         group != lines_.groups().end() && group->top < bottom; ++group) {
        const QRect rect = QRect(0, group->top, headerWidth(), groupHeaderHeight_).translated(start);
        // groupFrom goes by the bottom of a group, so the first one may still show items when its
        // header is already above the view.
        if (rect.isEmpty() || bottomOf(rect) <= VisibleArea().y()) continue;
        descriptor.PushState();
        descriptor.GetDrawRect() = rect;
        GroupHeaderView()->DrawGroupHeader(groups()->GetItem(group->index), &descriptor);
        descriptor.PopState();
    }
}

// Scrolling

int LinesView::GetScrollIncrementSizeY(bool forward, int position) {
    if (!collection()) return 0;
    const int last = Container()->VerticalScrollBar()->maximum();
    // The answer is a distance, negative upwards. With no stop left below, the end of the bar is
    // the goal, or the position itself if that is further, so a step forward is never negative.
    return (forward ? lines().stopAfter(position, std::max(position, last)) : lines().stopBefore(position)) - position;
}

void LinesView::MakeVisible(int index, bool throughScrollBar) {
    if (!showInGroups_) return makePositionVisible({index, 0}, throughScrollBar);
    if (groups()) MakeVisibleGrouped(groupedCollection()->TranslateIndexToGroup(index), throughScrollBar);
}

void LinesView::MakeVisibleGrouped(UcpGroupedItemInfo position, bool throughScrollBar) {
    UcpGroup* group = groups() ? groups()->GetItem(position.GroupIndex) : nullptr;
    if (!group || position.ItemIndex < 0 || position.ItemIndex >= group->GetItemsCount()) return;
    if (!showInGroups_) {
        const int index = groupedCollection()->TranslateIndexToGlobal(position);
        if (index >= 0) makePositionVisible({index, 0}, throughScrollBar);
    } else if (group->Visible()) {
        const QPointer<LinesView> self(this);
        // A collapsed group has no lines in the layout, so it is opened before the scroll position
        // is worked out.
        group->SetExpanded(true);
        if (self) makePositionVisible(position, throughScrollBar);
    }
}

/// Also opens the group.
void LinesView::show(UcpGroupedItemInfo position) {
    showInGroups_ ? MakeVisibleGrouped(position, true) : MakeVisible(position.ItemIndex, true);
}

void LinesView::makePositionVisible(UcpGroupedItemInfo position, bool throughScrollBar) {
    if (position.ItemIndex < 0 || position.ItemIndex >= itemsIn(position.GroupIndex)) return;
    auto* bar = Container()->VerticalScrollBar();
    if (bar->isHidden()) return;
    const int room = VisibleItemsRect().height();
    const int current = AllowScrollAlignment() ? ScrollOffsetY() : bar->Position();
    const int top = lines().lineTop(position);
    // With top 600, height 60 and room 400 this is 260: the positions from 260 to 600 show the
    // whole item.
    const int lowest = top + lines_.itemHeight - room;  // from where on the item is in view down to its bottom
    int target = top;
    if (lines_.itemHeight >= room) {
        if (current == top) return;
    } else if (top < current) {
        // The first line of a group brings its header along, but only so far up that the item's
        // bottom stays in view.
        if (position.ItemIndex < lines_.itemsInLine) target = std::max(lines_.groupTop(position.GroupIndex), lowest);
    } else {
        if (current >= lowest) return;
        // An aligned view needs a stop at lowest or further down: with lines every 60 and lowest
        // 260, stopBefore gives 240 and stopAfter 300. Stepping back first matters when lowest is
        // a stop itself, since stopAfter(lowest) would pass it over. The item's own top is the
        // limit, as beyond it the item would be cut off.
        target = AllowScrollAlignment() ? std::min(lines_.stopAfter(lines_.stopBefore(lowest), top), top) : lowest;
    }
    // From its end an aligned bar goes on to the next stop, which may lie below the item.
    const int end = bar->maximum();
    if (AllowScrollAlignment() && target >= end && top < lines_.stopAfter(end, end)) target = end - 1;
    throughScrollBar ? bar->SetPosition(target) : SetScrollsPosHard(target, -1);
}

// Mouse. With groups the gestures of the base select positions, without them items.

void LinesView::DispatchMouseDblClick(Qt::MouseButton button, Qt::KeyboardModifiers shift, int x, int y) {
    showInGroups_ ? UcpGroupedView::DispatchMouseDblClick(button, shift, x, y)
                  : UcpView::DispatchMouseDblClick(button, shift, x, y);
}

void LinesView::MouseClick(Qt::MouseButton button, Qt::KeyboardModifiers shift, int x, int y) {
    showInGroups_ ? UcpGroupedView::MouseClick(button, shift, x, y) : UcpView::MouseClick(button, shift, x, y);
}

bool LinesView::IsActiveItemChanged(int x, int y) {
    return showInGroups_ ? UcpGroupedView::IsActiveItemChanged(x, y) : UcpView::IsActiveItemChanged(x, y);
}

void LinesView::MakeFocusedVisible(const UcpEventDescription* description) {
    showInGroups_ ? UcpGroupedView::MakeFocusedVisible(description) : UcpView::MakeFocusedVisible(description);
}

void LinesView::AfterMouseDown(Qt::MouseButton button, Qt::KeyboardModifiers shift, int x, int y) {
    if (!(shift & Qt::ShiftModifier) || !selection().multiSelect())
        return showInGroups_ ? UcpGroupedView::AfterMouseDown(button, shift, x, y)
                             : UcpView::AfterMouseDown(button, shift, x, y);
    QRect rect;
    const UcpGroupedItemInfo position = positionAt(x, y, &rect);
    UcpItem* item = itemAt(position);
    if (!item || !itemView() || !itemView()->ItemHitTest(x, y, rect, item)) return;
    const QPointer<LinesView> self(this);
    selection().setFocused(position);
    if (self) selectRange(position);
}

void LinesView::AreaSelectionSelectItems() {
    const QPointer<LinesView> self(this);
    const bool toggle = PressShift() & Qt::ControlModifier;
    // Without a modifier the band replaces the selection, Shift adds to it, and Ctrl flips each
    // touched item. Ctrl wins when both are held.
    if (!toggle && !(PressShift() & Qt::ShiftModifier)) selection().clear();
    if (!self) return;
    // The items are collected into a list before the first change, so selection events can't
    // disturb the loop.
    for (const UcpGroupedItemInfo position : lines().itemsIn(ComputeAreaSelectionBound().translated(-origin()))) {
        if (toggle && selection().isSelected(position))
            selection().deselect(position);
        else
            selection().select(position);
        if (!self) return;
    }
}

// Keys

void LinesView::KeyDown(Qt::Key key, bool& handled) {
    const QPointer<LinesView> self(this);
    if (key == Qt::Key_PageUp || key == Qt::Key_PageDown || key == Qt::Key_Home || key == Qt::Key_End)
        ProcessNavigateKey(key, handled);
    else if (key == Qt::Key_Left || key == Qt::Key_Right || key == Qt::Key_Up || key == Qt::Key_Down)
        ProcessArrowKey(key, handled);
    if (self && !handled) ProcessHotKey(key, handled);
}

void LinesView::ProcessHotKey(Qt::Key key, bool& handled) {
    if (!collection() || key != Qt::Key_A) return;
    handled = true;
    if (Container()->modifiers() & Qt::ControlModifier) GetSelectedItems()->SelectAll();
}

void LinesView::ProcessArrowKey(Qt::Key key, bool& handled) {
    const UcpGroupedItemInfo focused = selection().focused();
    UcpGroupedItemInfo target(0, FindNextGroupIndex(-1));
    if (focused.ItemIndex >= 0) {
        // Where the view doesn't move sideways, Left and Right leave handled as it is and just
        // bring the focused item into view.
        const bool moves = key == Qt::Key_Up || key == Qt::Key_Down || movesSideways();
        target = moves ? arrowTarget(key, focused) : focused;
        handled |= moves;
    } else if (target.GroupIndex < 0) {
        return;
    }
    const QPointer<LinesView> self(this);
    if (target != focused) {
        const Qt::KeyboardModifiers shift = Container()->modifiers();
        const bool extend = (shift & Qt::ShiftModifier) && !(shift & Qt::ControlModifier) && selection().multiSelect();
        selection().setFocused(target);
        if (!self) return;
        extend ? selectRange(target) : selectOnly(target);
    }
    if (self) show(target);
}

UcpGroupedItemInfo LinesView::arrowTarget(Qt::Key key, UcpGroupedItemInfo from) {
    const auto [item, group] = from;
    const int inLine = lines().itemsInLine;
    const int lastItem = itemsIn(group) - 1;
    const bool back = key == Qt::Key_Left || key == Qt::Key_Up;
    // First what stays in the group.
    if (key == Qt::Key_Left && item > 0) return {item - 1, group};
    if (key == Qt::Key_Right && item < lastItem) return {item + 1, group};
    if (key == Qt::Key_Up && item >= inLine) return {item - inLine, group};
    // Down goes on as long as a line follows, even a shorter one: with 3 in a line and items 0 to
    // 7, 5 leads to min(8, 7) = 7, but 6, in the last line, leaves the group.
    if (key == Qt::Key_Down && item / inLine < lastItem / inLine) return {std::min(item + inLine, lastItem), group};

    const int neighbour = back ? FindPrevGroupIndex(group) : FindNextGroupIndex(group);
    if (neighbour < 0) return from;
    const int lastOfNeighbour = itemsIn(neighbour) - 1;
    const int column = item % inLine;
    switch (key) {
        case Qt::Key_Left: return {lastOfNeighbour, neighbour};
        // Up keeps the column in the neighbour's last line: coming from column 2 to items 0 to 7,
        // 7 / 3 * 3 + 2 = 8 is cut to 7.
        case Qt::Key_Up: return {std::min(lastOfNeighbour / inLine * inLine + column, lastOfNeighbour), neighbour};
        case Qt::Key_Down: return {std::min(column, lastOfNeighbour), neighbour};
        default: return {0, neighbour};
    }
}

void LinesView::ProcessNavigateKey(Qt::Key key, bool& handled) {
    if (!collection()) return;
    handled = true;
    const int firstGroup = FindNextGroupIndex(-1);
    // From here on at least one group shows an item, which the limits in pageTarget and the End
    // key depend on.
    if (firstGroup < 0) return;
    const UcpGroupedItemInfo focused = selection().focused();
    UcpGroupedItemInfo target(0, firstGroup);
    // Without a focus a page key acts like Home and picks the first item.
    const bool isPage = focused.ItemIndex >= 0 && (key == Qt::Key_PageUp || key == Qt::Key_PageDown);
    if (isPage) {
        target = pageTarget(key == Qt::Key_PageDown, focused);
    } else if (key == Qt::Key_End) {
        // The search starts behind the last group and so gives the last one that shows items.
        const int lastGroup = FindPrevGroupIndex(std::numeric_limits<int>::max());
        target = {itemsIn(lastGroup) - 1, lastGroup};
    }

    const int position = isPage ? pagePosition(focused, target) : 0;  // before the new focus scrolls
    const QPointer<LinesView> self(this);
    selection().setFocused(target);
    if (self && !selection().isOnlySelected(target)) selectOnly(target);
    if (!self) return;
    selection().setAnchor(target);
    if (!isPage)
        show(target);
    else if (auto* bar = Container()->VerticalScrollBar(); !bar->isHidden())
        bar->SetPosition(position);
}

UcpGroupedItemInfo LinesView::pageTarget(bool down, UcpGroupedItemInfo from) {
    const int inLine = lines().itemsInLine;
    if (!showInGroups_) {
        // At least one line is moved, even in a view lower than a line. A height of 400 with steps
        // of 60 and 3 in a line gives 6 * 3 = 18 items: from 10 down leads to 28, or to 24 when
        // that is the last.
        const int page = std::max(VisibleArea().height() / lines_.lineStep(), 1) * inLine;
        return {std::clamp(from.ItemIndex + (down ? page : -page), 0, itemsIn(0) - 1), 0};
    }
    // Line by line until a page is covered.
    const int page = Container()->VerticalScrollBar()->PageSize();
    const int start = lines_.lineTop(from);
    const int column = from.ItemIndex % inLine;
    const auto distance = [&](UcpGroupedItemInfo position) { return std::abs(lines_.lineTop(position) - start); };
    UcpGroupedItemInfo line(from.ItemIndex - column, from.GroupIndex);
    // Moves by the first items of lines until one is a page away, measured by lineTop, so that
    // headers and group gaps count too.
    while (distance(line) < page) {
        UcpGroupedItemInfo next(line.ItemIndex + (down ? inLine : -inLine), line.GroupIndex);
        if (next.ItemIndex < 0 || next.ItemIndex >= itemsIn(line.GroupIndex)) {
            next.GroupIndex = down ? FindNextGroupIndex(line.GroupIndex) : FindPrevGroupIndex(line.GroupIndex);
            if (next.GroupIndex < 0) break;
            // Upwards the walk enters a group by its last line: with 8 items and 3 in a line, 7 /
            // 3 * 3 = 6 is the first item there.
            next.ItemIndex = down ? 0 : (itemsIn(next.GroupIndex) - 1) / inLine * inLine;
        }
        line = next;
    }
    const int lastItem = itemsIn(line.GroupIndex) - 1;
    const UcpGroupedItemInfo target(std::min(line.ItemIndex + column, lastItem), line.GroupIndex);
    if (distance(target) >= page / 2) return target;
    return {down ? lastItem : 0, line.GroupIndex};
}

/// Where to scroll so that the new focus stands as far from the top as the old one did.
int LinesView::pagePosition(UcpGroupedItemInfo from, UcpGroupedItemInfo target) {
    const auto* bar = Container()->VerticalScrollBar();
    const int height = lines().itemHeight, page = bar->PageSize();
    // A target in the very first line scrolls up to the group's top, so that a header above it
    // shows.
    if (target.ItemIndex < lines_.itemsInLine && FindPrevGroupIndex(target.GroupIndex) < 0)
        return lines_.groupTop(target.GroupIndex);
    const int below = lines_.lineTop(from) - bar->Position();
    const bool wasInView = below > -height && below < page;
    // With the bar at 400 and the old focus at 500, a target at 900 gives 900 - 100 = 800. The
    // clamp keeps a line that was cut off at an edge from leaving the target cut off as well. An
    // old focus out of view puts the target at the top.
    return lines_.lineTop(target) - (wasInView ? std::clamp(below, 0, std::max(page - height, 0)) : 0);
}

void LinesView::selectOnly(UcpGroupedItemInfo target) {
    const QPointer<LinesView> self(this);
    selection().clear();
    if (self) selection().select(target);
    if (self) selection().setAnchor(target);
}

void LinesView::selectRange(UcpGroupedItemInfo target) {
    if (selection().isOnlySelected(target)) return;
    UcpGroupedItemInfo next = selection().anchor();
    // Without a usable anchor the target becomes the anchor and is selected without a clear.
    if (selection().isEmpty() || next.ItemIndex < 0 || next.ItemIndex >= itemsIn(next.GroupIndex)) {
        selection().setAnchor(target);
        return selection().select(target);
    }
    const QPointer<LinesView> self(this);
    selection().clear();
    // Groups between the two count whatever their state.
    const int step = next < target ? 1 : -1;
    int items = self ? itemsIn(next.GroupIndex) : 0;
    while (self && next != target) {
        // Walks from the anchor item by item and changes groups at their ends. With step 1, from
        // index 3 in group 0 of 5 items to index 1 in group 2, and 2 items in group 1, it selects
        // 3 and 4, then 0 and 1, then 0; the target follows after the loop.
        if (next.ItemIndex >= 0 && next.ItemIndex < items) {
            selection().select(next);
            next.ItemIndex += step;
        } else {
            next.GroupIndex += step;
            if (step > 0 ? next.GroupIndex > target.GroupIndex : next.GroupIndex < target.GroupIndex) break;
            items = itemsIn(next.GroupIndex);
            // An empty group yields index 0 or -1, both outside its count, so the walk goes on to
            // the next group.
            next.ItemIndex = step > 0 ? 0 : items - 1;
        }
    }
    if (self) selection().select(target);
}

}  // namespace folioport::itemview
