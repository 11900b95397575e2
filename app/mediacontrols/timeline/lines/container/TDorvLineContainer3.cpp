/*
 * Holds the lines and groups of a timeline in one widget and ties editing, selection, layout,
 * painting and input together. Items sit in the shared settings object, whose callbacks bring
 * their requests back here. Edits go through the item list and then mark the layout as outdated;
 * painting brings it up to date unless updates are held. The active item and the active selection
 * are kept in step by selectItem and its helpers, and forget clears them before an item goes.
 * Event handlers may delete items or the container itself, hence the KeepDeleted guards and the
 * checks after calls.
 */
#include "app/mediacontrols/timeline/lines/container/TDorvLineContainer3.h"

#include <QContextMenuEvent>
#include <QDropEvent>
#include <QHelpEvent>
#include <QKeyEvent>
#include <QMouseEvent>
#include <QPainter>
#include <QToolTip>
#include <QWheelEvent>
#include <algorithm>
#include <cmath>

#include "app/mediacontrols/timeline/clips/selection/TDorvSelection3.h"
#include "app/mediacontrols/timeline/lines/container/ContainerPainter.h"
#include "app/mediacontrols/timeline/lines/container/HitTests.h"
#include "app/mediacontrols/timeline/lines/container/Snapping.h"
#include "app/mediacontrols/timeline/lines/container/gestures/ContainerGesture.h"
#include "app/mediacontrols/timeline/lines/line/TDorvLine3.h"
#include "app/mediacontrols/timeline/lines/line/TDorvLineGroup3.h"
#include "app/mediacontrols/timeline/skin/timelineSkin.h"

namespace folioport::mediacontrols {

// The item list refers to the vector inside param_, so the settings must be constructed before it
// and live at least as long.
TDorvLineContainer3::TDorvLineContainer3(QWidget* parent)
    : QWidget(parent),
      param_(std::make_shared<TDorvTimeLineParam3>()),
      list_(param_->Items),
      layout_(*this, list_),
      gesture_(std::make_shared<ContainerGesture>(*this)),
      painter_(std::make_unique<ContainerPainter>(*this)) {
    // Items reach the container only through these callbacks, which capture this. The destructor
    // therefore detaches the settings before it releases the items.
    param_->Owner = param_->Sender = this;
    param_->DrawMoveRectIfSelectChange = true;
    param_->OnLayout = [this] { layoutAll(); };
    param_->OnDeleteItem = [this](TDorvDrawItem3* item) { forget(item); };
    param_->OnRedraw = [this](TDorvDrawItem3*) { update(); };
    param_->OnItemVisibleChange = [this](TDorvDrawItem3* item) { visibilityChanged(item); };
    param_->OnItemSelect = [this](TDorvDrawItem3* item) { selectItem(item); };
    param_->OnChangeHeight = [this](TDorvBaseLine3* item, int height) { ChangeLineHeight(item, height); };
    param_->OnExpandCollapse = [this](TDorvLineGroup3* group, bool expand) {
        CollapseExpand(group->GlobalIndex(), expand);
    };
    param_->OnMakeVisible = [this](TDorvBaseLine3* item) { MakeVisible(item); };
    param_->OnCheckAlign = [this](double& first, double& second, int snapClass, int move, bool startFirst,
                                  TDorvSelection3* selection) {
        Snapping(*this).CheckAlign(first, second, snapClass, move, startFirst, selection);
    };
    // Without tracking, Qt reports moves only while a button is down, and the gesture would learn
    // nothing of a hovering pointer.
    setMouseTracking(true);
    setFocusPolicy(Qt::StrongFocus);
    setAcceptDrops(true);
    // Qt no longer clears the background before paintEvent, so the painter has to cover the whole
    // area.
    setAttribute(Qt::WA_OpaquePaintEvent);
}

// The order matters: the gesture, the scroll bar and the callbacks are cut off first, so that
// releasing the items can't call back into a half-destroyed container. The gesture and the
// settings go to KeepDeleted last, because the destructor may run inside a handler that was called
// through them.
TDorvLineContainer3::~TDorvLineContainer3() {
    gesture_->detach();
    layout_.setScrollBar(nullptr);
    param_->detach();
    for (auto& item : param_->Items) TDorvDrawItem3::release(std::move(item));
    param_->Items.clear();
    KeepDeleted::release(gesture_);
    KeepDeleted::release(param_);
}

// Groups and lines.

TDorvLine3* TDorvLineContainer3::GetLine(int lineIndex) const {
    return asLine(GetItem(LineIndexToGlobalIndex(lineIndex)));
}

TDorvLineGroup3* TDorvLineContainer3::GetGroup(int groupIndex) const {
    return asGroup(GetItem(GroupIndexToGlobalIndex(groupIndex)));
}

int TDorvLineContainer3::GlobalIndexToLineIndex(int globalIndex) const {
    const TDorvLine3* line = asLine(GetItem(globalIndex));
    return line ? line->Index() : -1;
}

int TDorvLineContainer3::GlobalIndexToGroupIndex(int globalIndex) const {
    const TDorvLineGroup3* group = asGroup(GetItem(globalIndex));
    return group ? group->Index() : -1;
}

// Without a group the index counts entries. Within one it is clamped to the lines: for a group at
// 4 with three lines, index 1 gives 6, and index 9 gives 8, just behind the last line. The group
// must be in the list, which the callers check beforehand.
int TDorvLineContainer3::IndexInGroupToGlobalIndex(const TDorvLineGroup3* group, int index) const {
    if (!group) return DrawIndexToGlobalIndex(index);
    return list_.positionOf(group) + 1 + std::clamp(index, 0, group->LineCount());
}

// Outside a group the index counts entries, and there are never more entries than items, so the
// item count always means the end.
TDorvLine3* TDorvLineContainer3::AddLine(TDorvLineGroup3* group) {
    return InsertLine(group, group ? group->LineCount() : GetItemCount());
}

// Only a line created here gets the default height, text alignment and hint setting. The overload
// that takes a finished line leaves these as the caller set them.
TDorvLine3* TDorvLineContainer3::InsertLine(TDorvLineGroup3* group, int index) {
    auto line = std::make_unique<TDorvLine3>();
    line->SetDrawRect({0, 0, 0, param_->LineHeight});
    giveSettings(*line);
    return InsertLine(group, index, std::move(line));
}

TDorvLine3* TDorvLineContainer3::InsertLine(TDorvLineGroup3* group, int index, std::unique_ptr<TDorvLine3> line) {
    // A refused line is destroyed on return, since its ownership has already passed to this call.
    if (!line || (group && list_.positionOf(group) < 0)) return nullptr;
    TDorvLine3* inserted = line.get();
    insert(IndexInGroupToGlobalIndex(group, index), std::move(line), group);
    // A line that joins a hidden group has to follow it at once, because visibilityChanged passes
    // the state on only when the group changes.
    if (group && group->HideLineIfHideGroup() && !group->Visible()) inserted->SetVisible(false);
    return inserted;
}

TDorvLineGroup3* TDorvLineContainer3::AddGroup() { return InsertGroup(GetItemCount()); }

TDorvLineGroup3* TDorvLineContainer3::InsertGroup(int drawIndex) {
    auto group = std::make_unique<TDorvLineGroup3>();
    group->SetDrawRect({0, 0, 0, param_->GroupHeight});
    giveSettings(*group);
    return InsertGroup(drawIndex, std::move(group));
}

TDorvLineGroup3* TDorvLineContainer3::InsertGroup(int drawIndex, std::unique_ptr<TDorvLineGroup3> group) {
    if (!group) return nullptr;
    TDorvLineGroup3* inserted = group.get();
    insert(DrawIndexToGlobalIndex(drawIndex), std::move(group), nullptr);
    return inserted;
}

void TDorvLineContainer3::giveSettings(TDorvBaseLine3& item) const {
    item.SetTLTextAlign(textAlign_);
    item.SetShowHint(showsHint_);
}

void TDorvLineContainer3::insert(int position, std::unique_ptr<TDorvBaseLine3> item, TDorvLineGroup3* group) {
    item->Param = param_.get();
    list_.insert(position, std::move(item), group);
    layout_.invalidate();
}

// References are dropped first, while the item is still in the list. KeepDeleted then covers the
// whole removal, so that code further up the call stack can still touch the item.
void TDorvLineContainer3::remove(int position) {
    if (!GetItem(position)) return;
    KeepDeleted keepDeleted;
    forget(GetItem(position));
    auto item = list_.take(position);
    if (TDorvLine3* line = asLine(item.get())) {
        line->ClearSelections();
        line->ClearControls(true);
    }
    TDorvDrawItem3::release(std::move(item));
    layout_.invalidate();
}

void TDorvLineContainer3::DeleteLine(int lineIndex) { remove(LineIndexToGlobalIndex(lineIndex)); }

void TDorvLineContainer3::DeleteGroup(int groupIndex, bool withLines) {
    const int position = GroupIndexToGlobalIndex(groupIndex);
    const TDorvLineGroup3* group = GetGroup(groupIndex);
    // Lines are removed from the back so that the positions still to come don't shift: a group at
    // 2 with three lines goes in the order 5, 4, 3 and finally 2. Without withLines they stay in
    // the list, outside any group.
    if (withLines && group)
        for (int i = group->LineCount(); i > 0; --i) remove(position + i);
    remove(position);
}

void TDorvLineContainer3::Clear() {
    while (GetItemCount() > 0) remove(GetItemCount() - 1);
    showGuides({});
    DrawDropRect(nullptr, 0, 0);
}

// Returns 0 when the line was moved and −1 when either number doesn't exist.
int TDorvLineContainer3::AddLineToGroup(int lineIndex, int groupIndex) {
    TDorvLine3* line = GetLine(lineIndex);
    TDorvLineGroup3* group = GetGroup(groupIndex);
    if (!line || !group) return -1;
    MoveLine(line, group, group->LineCount());
    return 0;
}

void TDorvLineContainer3::MoveLine(TDorvLine3* line, TDorvLineGroup3* group, int index) {
    const int position = list_.positionOf(line);
    if (position < 0 || (group && list_.positionOf(group) < 0)) return;
    // The target is computed while the line is still in its old place, as the list expects. In a
    // group it is an insertion point among the present lines; outside, an entry behind the last
    // one moves nothing.
    const int target = IndexInGroupToGlobalIndex(group, index);
    if (group)
        moveLineBefore(line, group, target);
    else if (target < GetItemCount())
        moveLineBefore(line, nullptr, list_.landingOutsideGroups(position, target));
}

void TDorvLineContainer3::MoveGroup(TDorvLineGroup3* group, int drawIndex) {
    const int position = list_.positionOf(group), target = DrawIndexToGlobalIndex(drawIndex);
    if (position < 0 || target >= GetItemCount()) return;
    // Moving down has to land behind the target entry. If a group at 0 with two lines goes to the
    // entry at 3, a group with one line, it is put before position 5; before 3 it would stay where
    // it is.
    moveGroupBefore(group, target > position ? list_.behind(target) : target);
}

void TDorvLineContainer3::moveLineBefore(TDorvLine3* line, TDorvLineGroup3* group, int position) {
    list_.moveLine(list_.positionOf(line), group, position);
    // A hidden line takes over the visibility of its new group, while a shown one keeps its own.
    if (group && !line->Visible()) line->SetVisible(group->Visible());
    layout_.invalidate();
}

void TDorvLineContainer3::moveGroupBefore(TDorvLineGroup3* group, int position) {
    list_.moveGroup(list_.positionOf(group), position);
    layout_.invalidate();
}

void TDorvLineContainer3::MoveSelection(TDorvSelection3* selection, TDorvLine3* line, int index) {
    TDorvLine3* oldLine = selection ? asLine(selection->OwnerItem) : nullptr;
    if (!oldLine || !line) return;
    if (oldLine == line) {
        // With ReindexSelection on, a move within the same line is ignored, so callers can't
        // impose an order of their own.
        if (!param_->ReindexSelection) line->MoveSelection(selection->Index(), index);
        return;
    }
    // Read before the transfer and restored after it, so the selection stays the active one
    // whatever taking it from the old line does to selectSelection_.
    const bool wasSelected = selection == selectSelection_;
    line->InsertSelection(index, oldLine->takeSelection(selection->Index()));
    if (wasSelected) selectSelection_ = selection;
    if (!line->Selected()) selection->SetSelected(false);
}

TDorvBaseLine3* TDorvLineContainer3::GetNextVisibleItem(const TDorvBaseLine3* item) const {
    return item ? list_.shownFrom(item->GlobalIndex() + 1) : nullptr;
}

TDorvBaseLine3* TDorvLineContainer3::GetPreviousVisibleItem(const TDorvBaseLine3* item) const {
    return item ? list_.shownBackFrom(item->GlobalIndex() - 1) : nullptr;
}

// Indices below −1 count as −1, so the search then begins at the first item. The backward overload
// limits its index to the item count in the same way and begins at the last.
TDorvBaseLine3* TDorvLineContainer3::GetNextVisibleItem(int globalIndex) const {
    return list_.shownFrom(std::max(globalIndex, -1) + 1);
}

TDorvBaseLine3* TDorvLineContainer3::GetPreviousVisibleItem(int globalIndex) const {
    return list_.shownBackFrom(std::min(globalIndex, GetItemCount()) - 1);
}

// What is active.

TDorvLine3* TDorvLineContainer3::GetActivedLine() const { return asLine(activeItem_); }

// An active line stands for its group, so this also returns a group that isn't itself the active
// item.
TDorvLineGroup3* TDorvLineContainer3::GetActivedGroup() const {
    const TDorvLine3* line = GetActivedLine();
    return line ? line->Group() : asGroup(activeItem_);
}

void TDorvLineContainer3::selectItem(TDorvDrawItem3* item) {
    KeepDeleted keepDeleted;
    // While a gesture runs, MoveOnlySelectedObject takes back a selection that has just been made,
    // and neither the active item nor the handlers notice it.
    if (MoveOnlySelectedObject && gesture_->state() != ContainerGesture::idle) {
        item->SetSelected(false);
    } else if (item->ItemKind() == TDorvDrawItem3::selectionItem) {
        selectSelection(static_cast<TDorvSelection3*>(item));
    } else if (item != activeItem_) {
        selectLine(static_cast<TDorvBaseLine3*>(item));
    }
}

void TDorvLineContainer3::selectSelection(TDorvSelection3* selection) {
    const QPointer<QWidget> alive(this);
    if (selectSelection_ && selectSelection_ != selection) selectSelection_->SetSelected(false);
    TDorvLine3* line = asLine(selection->OwnerItem);
    // The line must know the selection before it is selected itself, because selecting it leads to
    // selectLine, which asks the line which selection to activate.
    line->setSelectSelection(selection);
    if (!line->Selected()) {
        // Cleared so that selectLine finds no active selection to deselect, which could otherwise
        // be the very one being selected.
        selectSelection_ = nullptr;
        line->SetSelected(true);
    }
    // Selecting the line calls handlers, which may have deleted the container or the selection.
    // Only after this check may members be used again.
    if (!alive || selection->IsDeleted) return;
    selectSelection_ = selection;
    callHandler(param_->Events->OnSelectItem, param_->Sender, selection);
}

// Deselects the old item and its selection before the new one is recorded and reported, so the
// handler already sees the new state.
void TDorvLineContainer3::selectLine(TDorvBaseLine3* item) {
    const QPointer<QWidget> alive(this);
    if (activeItem_) activeItem_->SetSelected(false);
    if (selectSelection_) selectSelection_->SetSelected(false);
    selectSelection_ = nullptr;
    activeItem_ = item;
    callHandler(param_->Events->OnSelectItem, param_->Sender, item);
    // A handler that activated another item has already finished that change in a nested call, and
    // going on would mix both states.
    if (!alive || activeItem_ != item) return;
    const TDorvLine3* line = asLine(item);
    TDorvSelection3* selection = line ? line->SelectSelection() : nullptr;
    if (!selection) return;
    // A selection that is already marked only needs to be remembered. Otherwise SetSelected comes
    // back through selectItem, which records and reports it.
    if (selection->Selected())
        selectSelection_ = selection;
    else
        selection->SetSelected(true);
}

// Anything owned by the item counts as well, so forgetting a line also clears an active selection
// on it. Each remembered pointer to an item has to be dropped here, or it would dangle after a
// removal.
void TDorvLineContainer3::forget(const TDorvDrawItem3* item) {
    const auto concerns = [item](const TDorvDrawItem3* known) {
        return known && (known == item || known->OwnerItem == item);
    };
    gesture_->forget(item);
    if (concerns(activeItem_)) activeItem_ = nullptr;
    if (concerns(selectSelection_)) selectSelection_ = nullptr;
    if (concerns(painter_->dropLine())) DrawDropRect(nullptr, 0, 0);
}

// Layout.

void TDorvLineContainer3::itemsMoved() {
    painter_->invalidate();
    // BeginMoveCursor holds updates back during playback, so the painter has to be told explicitly
    // that the moved items need drawing.
    if (isPlaying_) painter_->force();
    gesture_->forgetHover();
    update();
}

bool TDorvLineContainer3::scrollBy(int distance) {
    const int before = layout_.scrollPos();
    layout_.scrollTo(before + distance);
    layoutAll();
    // Compared after the layout has run, so the result tells whether the position really changed.
    return layout_.scrollPos() != before;
}

void TDorvLineContainer3::visibilityChanged(TDorvDrawItem3* item) {
    item->RedrawMe();
    // Selections take no part in the vertical layout, so a redraw is enough for them.
    if (item->ItemKind() == TDorvDrawItem3::selectionItem) return;
    if (!item->Visible()) gesture_->forget(item);
    const TDorvLineGroup3* group = asGroup(item);
    // Each SetVisible on a line comes back to this method for that line, which also frees it from
    // a running gesture.
    if (group && group->HideLineIfHideGroup())
        for (int i = 0; i < group->LineCount(); ++i) group->GetLine(i)->SetVisible(group->Visible());
    layout_.invalidate();
}

void TDorvLineContainer3::CollapseExpand(int globalIndex, bool expand) {
    TDorvLineGroup3* group = asGroup(GetItem(globalIndex));
    if (!group) return;
    KeepDeleted keepDeleted;
    const QPointer<QWidget> alive(this);
    bool accept = true;
    // The handler can veto the change through accept, or delete the group or the container.
    // KeepDeleted keeps the group readable, so that IsDeleted can be asked afterwards.
    callHandler(param_->Events->OnGroupExpanding, param_->Sender, group, !group->Expanded(), accept);
    if (!alive || group->IsDeleted || !accept) return;
    group->setExpanded(expand);
    layout_.invalidate();
    callHandler(param_->Events->OnGroupExpand, param_->Sender, group, expand);
}

// The handler is told even when the height stays the same; setItemHeight changes the height
// without telling anyone.
void TDorvLineContainer3::ChangeLineHeight(TDorvBaseLine3* item, int height) {
    if (height < 0) return;
    setItemHeight(item, height);
    callHandler(param_->Events->OnLineResize, param_->Sender, item, height);
}

void TDorvLineContainer3::setItemHeight(TDorvBaseLine3* item, int height) {
    if (height == item->GetHeight()) return;
    item->SetDrawRect({item->DrawRect().topLeft(), QSize(width(), height)});
    item->RedrawMe();
    layout_.invalidate();
}

// Settings.

void TDorvLineContainer3::SetCaption(const QString& caption) {
    if (caption == caption_) return;
    caption_ = caption;
    itemsMoved();
}

void TDorvLineContainer3::SetTLTextAlign(util::TDorvAlignStyle align) {
    if (align == textAlign_) return;
    textAlign_ = align;
    for (const auto& item : param_->Items) item->SetTLTextAlign(align);
    itemsMoved();
}

void TDorvLineContainer3::SetLineHeadWidth(int width) {
    // Leaving early on an equal width also ends the loop when a listener of OnHeadWidthChanged
    // sets the same width again.
    if (width == param_->HeadWidth || width < 0) return;
    param_->HeadWidth = width;
    InvalidateTL(false);
    layout_.invalidate();  // what is in the heads
    if (OnHeadWidthChanged) OnHeadWidthChanged(width);
}

void TDorvLineContainer3::SetLeftParagraph(int paragraph) {
    if (paragraph == param_->Paragraph || paragraph < 0) return;
    param_->Paragraph = paragraph;
    InvalidateTL(false);
    layout_.invalidate();
}

// Affects lines created later and the distance of a wheel step; existing lines keep their height.
void TDorvLineContainer3::SetLineHeight(int height) {
    if (height >= 0) param_->LineHeight = height;
}

void TDorvLineContainer3::SetGroupHeight(int height) {
    if (height >= 0) param_->GroupHeight = height;
}

void TDorvLineContainer3::SetTransparent(float opacity) {
    if (!std::isfinite(opacity)) return;
    // The sign is dropped and the value limited to 1: −0.4 becomes 0.4 and 3 becomes 1.
    param_->TransparentCrossSelection = std::min(std::abs(opacity), 1.0F);
    InvalidateTL(false);
}

void TDorvLineContainer3::SetSuperPosition(TDorvTLSuperposition superposition) {
    param_->Superposition = superposition;
    InvalidateTL(false);
}

void TDorvLineContainer3::SetReindexSelection(bool reindex) {
    if (reindex == param_->ReindexSelection) return;
    param_->ReindexSelection = reindex;
    for (const auto& item : param_->Items)
        if (TDorvLine3* line = asLine(item.get())) line->IndexSelectionList();
    InvalidateTL(false);
}

void TDorvLineContainer3::SetShowHint(bool shows) {
    showsHint_ = shows;
    for (const auto& item : param_->Items) item->SetShowHint(shows);
}

void TDorvLineContainer3::SetSkinData(controls::Skin* skin) {
    // The entries are added before the skin is put to use, so that drawing finds them. A null skin
    // leaves an empty subscription, and the items are redrawn in either case.
    if (skin) addTimelineEntries(*skin);
    param_->SkinData = skin;
    skinSubscription_ = skin ? skin->subscribe(*this) : Subscription();
    ChangeSkinData();
}

void TDorvLineContainer3::ChangeSkinData() { InvalidateTL(true); }

// Painting.

void TDorvLineContainer3::BeginUpdate() { ++updateCount_; }

void TDorvLineContainer3::EndUpdate() {
    // Calls nest: after two BeginUpdate calls only the second EndUpdate repaints. A surplus
    // EndUpdate is ignored and can't push the count below zero.
    if (updateCount_ == 0 || --updateCount_ > 0) return;
    update();
}

void TDorvLineContainer3::Zoom() { InvalidateTL(false); }

void TDorvLineContainer3::InvalidateTL(bool withSelections) {
    // Pictures need dropping only when their look changes, as with a skin, font or palette; moves
    // and zooming keep them.
    if (withSelections) param_->dropPictures();
    for (const auto& item : param_->Items) item->SetNeedRedraw();
    itemsMoved();
}

void TDorvLineContainer3::RedrawLines() {
    painter_->force();
    itemsMoved();
}

void TDorvLineContainer3::DrawDropRect(TDorvLine3* line, double start, double end) {
    // A null line stands for no drop rectangle, so positions that aren't finite remove it.
    painter_->setDropRect(std::isfinite(start) && std::isfinite(end) ? line : nullptr, start, end);
}

void TDorvLineContainer3::BeginMoveCursor() {
    // The flag makes sure that playback holds exactly one update, however often this is called,
    // and EndMoveCursor gives back just that one.
    if (isPlaying_) return;
    isPlaying_ = true;
    BeginUpdate();
    update();
}

void TDorvLineContainer3::EndMoveCursor() {
    if (!isPlaying_) return;
    isPlaying_ = false;
    painter_->force();
    EndUpdate();
    // EndUpdate repaints only when it ends the outermost update, so the repaint is asked for here
    // in case a caller still holds one.
    update();
}

void TDorvLineContainer3::DrawMoveCursor(double position) {
    if (!std::isfinite(position)) return;
    const auto updateColumn = [this] {
        update(param_->Parent->posToPixel(moveCursorPos_) + param_->HeadWidth - 1, 0, 3, height());
    };
    // Called before and after the change, to wipe the old cursor and draw the new one. Each strip
    // is three pixels wide: with a head of 100 and the cursor at pixel 200 it covers 299 to 301.
    updateColumn();
    moveCursorPos_ = position;
    updateColumn();
}

void TDorvLineContainer3::showGuides(const std::vector<int>& pixels) {
    if (pixels.empty() && guides_.Count() == 0) return;
    guides_.Clear();
    for (const int pixel : pixels) guides_.AddMarker(pixel);
    update();
}

// Hit tests and snapping.

TDorvLineContainer3::Hit TDorvLineContainer3::HitTest(int x, int y, int globalIndex) const {
    return HitTests(*this).hit({x, y}, GetItem(globalIndex));
}

TDorvDrawItem3* TDorvLineContainer3::GetObjectByCoordinate(int x, int y) const {
    return HitTests(*this).objectAt({x, y});
}

std::vector<TimelineObject> TDorvLineContainer3::GetObjectsListByCoordinate(int x, int y) const {
    return HitTests(*this).objectsAt({x, y});
}

bool TDorvLineContainer3::FindAlign(TDorvSelection3* selection, double& position, bool alignEnd, int snapClass) {
    return Snapping(*this).FindAlign(selection, position, alignEnd, snapClass);
}

void TDorvLineContainer3::DragSelection(TDorvDragDrop3& drop) { Snapping(*this).DragSelection(drop); }

bool TDorvLineContainer3::DragSelection(double& start, double& end, int snapClass, TDorvLine3* line) {
    return Snapping(*this).DragSelection(start, end, snapClass, line);
}

bool TDorvLineContainer3::isAltDown() const { return gesture_->isAltDown(); }

// Events of Qt.

bool TDorvLineContainer3::event(QEvent* event) {
    // Layout requests and hints end here. The events that cancel a gesture go on to QWidget, which
    // has to handle them too.
    switch (event->type()) {
        case QEvent::LayoutRequest: layoutAll(); return true;
        case QEvent::ToolTip: {
            const auto* help = static_cast<QHelpEvent*>(event);
            showHint(help->pos(), help->globalPos());
            return true;
        }
        // The release can't come any more.
        case QEvent::Hide:
        case QEvent::WindowBlocked:
        case QEvent::WindowDeactivate: gesture_->cancel(); break;
        default: break;
    }
    return QWidget::event(event);
}

void TDorvLineContainer3::showHint(const QPoint& point, const QPoint& globalPoint) {
    const TDorvDrawItem3* item = GetObjectByCoordinate(point.x(), point.y());
    const bool hasHint = item && item->Enabled() && item->ShowHint();
    // An empty text makes Qt hide a hint that is still showing, so this is called even when there
    // is nothing to show.
    QToolTip::showText(globalPoint, hasHint ? item->Hint : QString(), this);
}

void TDorvLineContainer3::changeEvent(QEvent* event) {
    QWidget::changeEvent(event);
    switch (event->type()) {
        case QEvent::EnabledChange: gesture_->cancel(); [[fallthrough]];
        case QEvent::FontChange:
        case QEvent::PaletteChange:
        case QEvent::StyleChange: InvalidateTL(true); break;
        default: break;
    }
}

void TDorvLineContainer3::paintEvent(QPaintEvent*) {
    // Layout is done lazily, just before drawing, so several invalidations cost one pass. While
    // updates are held, the last layout is drawn.
    if (!isUpdating()) layoutAll();
    KeepDeleted keepDeleted;
    QPainter painter(this);
    painter_->paint(painter);
}

void TDorvLineContainer3::resizeEvent(QResizeEvent*) { layout_.invalidate(); }

void TDorvLineContainer3::mousePressEvent(QMouseEvent* event) {
    if (!isUpdating()) gesture_->press(event->button(), event->modifiers(), event->position().toPoint());
}

void TDorvLineContainer3::mouseMoveEvent(QMouseEvent* event) {
    if (!isUpdating()) gesture_->move(event->buttons(), event->modifiers(), event->position().toPoint());
}

void TDorvLineContainer3::mouseReleaseEvent(QMouseEvent* event) {
    // Passed on even while updates are held, unlike presses and moves; otherwise a gesture begun
    // earlier would never end.
    gesture_->release(event->button(), event->modifiers(), event->position().toPoint());
}

void TDorvLineContainer3::mouseDoubleClickEvent(QMouseEvent* event) {
    // Qt sends a double click in place of the second press, so for other buttons it has to count
    // as a press.
    if (event->button() != Qt::LeftButton) return mousePressEvent(event);
    if (!isUpdating()) gesture_->doubleClick(event->position().toPoint());
}

void TDorvLineContainer3::wheelEvent(QWheelEvent* event) {
    constexpr int notch = 120;
    // Fine wheels send parts of a notch, which are collected: three steps of 50 make 150, which
    // scrolls one line and keeps 30. Division truncates toward zero, so both directions behave
    // alike.
    wheelDelta_ += event->angleDelta().y();
    const int notches = wheelDelta_ / notch;
    wheelDelta_ %= notch;
    if (notches != 0) scrollBy(-notches * param_->LineHeight);
    // When everything fits, the event is left to the parent, which may scroll itself.
    event->setAccepted(overflow() > 0);
}

void TDorvLineContainer3::contextMenuEvent(QContextMenuEvent* event) {
    // The handler gets coordinates of the parent widget, or (−1, −1) when the menu was called up
    // by key and there is no pointer position.
    QPoint point = event->reason() == QContextMenuEvent::Keyboard ? QPoint(-1, -1) : mapToParent(event->pos());
    event->setAccepted(static_cast<bool>(param_->Events->OnContextPopup));
    callHandler(param_->Events->OnContextPopup, this, point);
}

void TDorvLineContainer3::keyPressEvent(QKeyEvent* event) {
    KeepDeleted keepDeleted;
    const auto isConsumed = [&](const auto& handler) {
        // Key events arrive accepted, so this is reset before each handler; an accepted event
        // afterwards means that the handler consumed the key and the later ones are skipped. A key
        // nobody consumes goes on to the parent.
        event->ignore();
        callHandler(handler, param_->Sender, event);
        return event->isAccepted();
    };
    const auto param = param_;  // a handler may delete the container
    if (isConsumed(param->Events->OnWMChar) || isConsumed(param->Events->OnKeyDown)) return;
    if (!event->text().isEmpty()) isConsumed(param->Events->OnKeyPress);
}

void TDorvLineContainer3::keyReleaseEvent(QKeyEvent* event) {
    event->ignore();
    callHandler(param_->Events->OnKeyUp, param_->Sender, event);
}

void TDorvLineContainer3::dragOver(QDropEvent* event, DragState state) {
    const QPoint point = mapToParent(event->position().toPoint());
    // Without a handler the answer stays false and the drag is refused.
    bool accept = static_cast<bool>(param_->Events->OnDragOver);
    callHandler(param_->Events->OnDragOver, param_->Sender, event->source(), point.x(), point.y(), state, accept);
    event->setAccepted(accept);
}

// The entry is accepted whatever the handler answers, because Qt sends no move events to a widget
// that refused it.
void TDorvLineContainer3::dragEnterEvent(QDragEnterEvent* event) {
    dragOver(event, DragState::enter);
    event->acceptProposedAction();  // every later point is asked for by itself
}

void TDorvLineContainer3::dragMoveEvent(QDragMoveEvent* event) { dragOver(event, DragState::move); }

void TDorvLineContainer3::dragLeaveEvent(QDragLeaveEvent*) {
    // A leave event carries no position, so the cursor is asked. The handler's answer has no
    // effect here.
    const QPoint point = mapToParent(mapFromGlobal(QCursor::pos()));
    bool accept = false;
    callHandler(param_->Events->OnDragOver, param_->Sender, nullptr, point.x(), point.y(), DragState::leave, accept);
}

void TDorvLineContainer3::dropEvent(QDropEvent* event) {
    KeepDeleted keepDeleted;
    // The copy keeps the settings and their handlers alive for OnEndDrag if OnDragDrop deletes the
    // container.
    const auto param = param_;
    const QPoint point = mapToParent(event->position().toPoint());
    event->acceptProposedAction();
    callHandler(param->Events->OnDragDrop, param->Sender, event->source(), point.x(), point.y());
    callHandler(param->Events->OnEndDrag, param->Sender, event->source(), point.x(), point.y());
}

}  // namespace folioport::mediacontrols
