/*
 * Keeps the selections of one track and the controls in its head, and draws the track. Order,
 * numbers and times of the selections are worked out late: a change only clears isNumbered_ or
 * hasTimes_, and numberMembers() and times() catch up when somebody asks. Painting and double
 * clicks find their selections through selectionsBetween(), which reads those times, while the
 * other mouse events go straight to gesture_. Drawing and selectionsBetween() use Param without a
 * test, so the line has to be in a container before they run.
 */
#include "app/mediacontrols/timeline/lines/line/TDorvLine3.h"

#include <QGuiApplication>
#include <QPalette>
#include <algorithm>
#include <utility>

#include "app/controls/drawSurface.h"
#include "app/mediacontrols/timeline/clips/selection/TDorvSelection3.h"
#include "app/mediacontrols/timeline/items/callHandler.h"
#include "app/mediacontrols/timeline/lines/line/TDorvLineGroup3.h"
#include "app/mediacontrols/timeline/skin/TDorvLineSkinData.h"
#include "app/mediacontrols/timeline/skin/timelineSkin.h"

namespace folioport::mediacontrols {

TDorvLine3::TDorvLine3() : SelectionLine(lineItem, QStringLiteral("DorvLine")) {}

TDorvLine3::~TDorvLine3() {
    // ClearSelections() tests Param before it calls OnDeleteItem, so this has to come first.
    Param = nullptr;  // nobody is told any more
    ClearControls(true);
    ClearSelections();
}

// Selections.

TDorvSelection3* TDorvLine3::InsertSimpleSelection(int index) {
    auto selection = std::make_unique<TDorvSelection3>();
    // Taken before the move below empties `selection`; the object itself stays where it is.
    TDorvSelection3* inserted = selection.get();
    inserted->SetTLTextAlign(TLTextAlign());
    inserted->SetEnabled(isSwitchedOn());
    inserted->SetShowHint(ShowHint());
    InsertSelection(index, std::move(selection));
    return inserted;
}

// Takes ownership; null is ignored. The first selection of a line without a selected one becomes
// the selected one.
void TDorvLine3::InsertSelection(int index, std::unique_ptr<TDorvSelection3> selection) {
    if (!selection) return;
    selection->Param = Param;
    selection->OwnerItem = this;
    if (!selectSelection_) selectSelection_ = selection.get();
    // With 3 selections, 7 becomes 3 and −2 becomes 0.
    index = std::clamp(index, 0, GetSelectionCount());
    selection->setIndex(index);
    // Appending leaves the other numbers right, so they stay valid. An insertion further forward
    // shifts those behind it, and with ReindexSelection the start time decides the place, so both
    // need a new numbering. Numbers that were already out of date stay so.
    isNumbered_ = isNumbered_ && index == GetSelectionCount() && !(Param && Param->ReindexSelection);
    hasTimes_ = false;
    selections_.insert(selections_.begin() + index, std::move(selection));
    RedrawMe();
}

void TDorvLine3::DeleteSelection(int index) { TDorvDrawItem3::release(takeSelection(index)); }

// The handler and the gesture hear of it while the selection still has its owner and its place.
// Only then is it taken out, and the caller owns it.
std::unique_ptr<TDorvSelection3> TDorvLine3::takeSelection(int index) {
    TDorvSelection3* selection = GetSelection(index);
    if (!selection) return nullptr;
    if (Param && Param->OnDeleteItem) Param->OnDeleteItem(selection);
    gesture_.selectionGone(selection);
    // Looked up after the calls above, so that no iterator is held while a handler runs.
    const auto place = selections_.begin() + selection->Index();
    auto taken = std::move(*place);
    selections_.erase(place);
    IndexSelectionList();
    taken->OwnerItem = nullptr;
    // Must not go on pointing at a selection that the line no longer owns. The first one left
    // takes over, or null when there is none.
    if (selectSelection_ == selection) selectSelection_ = selections_.empty() ? nullptr : selections_.front().get();
    RedrawMe();
    return taken;
}

void TDorvLine3::ClearSelections() {
    KeepDeleted keepDeleted;
    selectSelection_ = nullptr;
    // The list is emptied before the loop starts, so a handler that asks the line finds no
    // selections and can't disturb the loop.
    for (auto& selection : std::exchange(selections_, {})) {
        if (Param && Param->OnDeleteItem) Param->OnDeleteItem(selection.get());
        gesture_.selectionGone(selection.get());
        selection->OwnerItem = nullptr;
        TDorvDrawItem3::release(std::move(selection));
    }
    IndexSelectionList();
    RedrawMe();
}

// With ReindexSelection the index counts in the order of the start times, which is why the
// numbering is brought up to date before the access.
TDorvSelection3* TDorvLine3::GetSelection(int index) const {
    if (index < 0 || index >= GetSelectionCount()) return nullptr;
    numberMembers();
    return selections_[static_cast<std::size_t>(index)].get();
}

// Both indexes are clamped to the existing selections, so a place that is too high means the last
// one.
void TDorvLine3::MoveSelection(int index, int newIndex) {
    if (selections_.empty()) return;
    numberMembers();
    const auto from = selections_.begin() + std::clamp(index, 0, GetSelectionCount() - 1);
    const auto to = selections_.begin() + std::clamp(newIndex, 0, GetSelectionCount() - 1);
    // Moves one selection and shifts those between by one. From A B C D, 1 to 3 gives A C D B, and
    // 3 to 1 gives A D B C. Equal places change nothing.
    if (from < to)
        std::rotate(from, from + 1, to + 1);
    else
        std::rotate(to, from, from + 1);
    // With ReindexSelection the next numbering sorts by start again, so the move then lasts only
    // among equal starts.
    IndexSelectionList();
    RedrawMe();
}

void TDorvLine3::setSelectSelection(TDorvSelection3* selection) {
    if (selection == selectSelection_) return;
    selectSelection_ = selection;
    RedrawMe();
}

int TDorvLine3::GetSelectSelectionIndex() const { return selectSelection_ ? selectSelection_->Index() : -1; }

// Brings order and numbers up to date. It is const because readers trigger it, hence the mutable
// members.
void TDorvLine3::numberMembers() const {
    // The flag is set before the work, so a call that comes back here during the sort returns at
    // once.
    if (std::exchange(isNumbered_, true)) return;
    // Stable, so that selections with the same start keep their order. Starts of 5, 2 and 9 become
    // 2, 5 and 9, numbered 0, 1 and 2.
    if (Param && Param->ReindexSelection)
        std::ranges::stable_sort(selections_, {}, [](const auto& selection) { return selection->StartPos(); });
    int index = 0;
    for (const auto& selection : selections_) selection->setIndex(index++);
    // The cached times go by place, and the places may have changed.
    hasTimes_ = false;
}

// With ReindexSelection a new time can change the order, so everything is out of date. Otherwise
// one entry of the cache is replaced; without a cache there is nothing to do, as times() reads all
// of them anew.
void TDorvLine3::timesChanged(TDorvSelection3* selection) {
    if (Param && Param->ReindexSelection)
        IndexSelectionList();
    else if (hasTimes_)
        times_[static_cast<std::size_t>(selection->Index())] = {selection->StartPos(), selection->EndPos()};
}

// The numbering has to come first, because it clears hasTimes_; the other way round, times in the
// old order could be returned. The reference is to the cache itself, which the next rebuild
// overwrites.
const std::vector<TimeSpan>& TDorvLine3::times() const {
    numberMembers();
    if (std::exchange(hasTimes_, true)) return times_;
    times_.clear();
    times_.reserve(selections_.size());
    for (const auto& selection : selections_) times_.push_back({selection->StartPos(), selection->EndPos()});
    return times_;
}

// Sorts out by time first, one pixel wider on both sides against rounding, and asks only the rest
// for their rectangles.
std::vector<TDorvSelection3*> TDorvLine3::selectionsBetween(int left, int right) const {
    std::vector<TDorvSelection3*> found;
    const double start = Param->Parent->pixelToPos(left - 1), end = Param->Parent->pixelToPos(right + 1);
    // `i` is raised before the `continue`, which keeps it in step with the spans. times() runs
    // before the loop reads selections_, so both have the same order.
    for (std::size_t i = 0; const TimeSpan& span : times()) {
        TDorvSelection3* selection = selections_[i++].get();
        if (span.end < start || span.start > end) continue;
        const QRect rect = selection->DrawRect();
        // The pixel just behind the rectangle counts too: x 40 and width 10 is still found at 50.
        if (rect.x() <= right && rect.x() + rect.width() >= left) found.push_back(selection);
    }
    return found;
}

// Controls.

int TDorvLine3::AddControl(QWidget* control) {
    if (!control) return -1;
    // The control's present geometry becomes its place in the head. It is kept apart, since
    // place() overwrites the geometry with container coordinates.
    const QRect rect = control->geometry();
    // Qt hides a widget that gets a new parent; place() shows it again if some of it can be seen.
    control->setParent(Param ? Param->Owner : nullptr);
    control->setEnabled(isSwitchedOn());
    controls_.push_back({control, rect});
    place(controls_.back());
    return GetControlCount() - 1;
}

// Without `destroy` the line just forgets the widget, which keeps its parent and stays as it is.
// Later controls move up by one index.
void TDorvLine3::DeleteControl(int index, bool destroy) {
    if (index < 0 || index >= GetControlCount()) return;
    const auto control = controls_.begin() + index;
    if (destroy) this->destroy(*control);
    controls_.erase(control);
}

void TDorvLine3::ClearControls(bool destroy) {
    for (const Control& control : std::exchange(controls_, {}))
        if (destroy) this->destroy(control);
}

/// The control may be what has asked for it.
void TDorvLine3::destroy(const Control& control) const {
    if (!control.widget) return;
    // The deletion waits for the event loop, so the control is hidden right away.
    control.widget->hide();
    control.widget->deleteLater();
}

// Null too when the widget has been deleted elsewhere, which the QPointer notices.
QWidget* TDorvLine3::GetControl(int index) const {
    return index >= 0 && index < GetControlCount() ? controls_[static_cast<std::size_t>(index)].widget.data() : nullptr;
}

// False stands for a missing control as well as for one that can be seen.
bool TDorvLine3::SetControlPos(int index, int left, int top, int width, int height) {
    if (!GetControl(index)) return false;
    Control& control = controls_[static_cast<std::size_t>(index)];
    control.rect = {left, top, width < 0 ? control.rect.width() : width, height < 0 ? control.rect.height() : height};
    return !place(control);
}

// The height is stored because AddControl() and SetControlPos() call place() later without it.
void TDorvLine3::placeControls(int fixedHeight) {
    fixedHeight_ = fixedHeight;
    for (const Control& control : controls_) place(control);
}

/// False when nothing of it is seen.
bool TDorvLine3::place(const Control& control) const {
    if (!control.widget || !Param || !Param->Owner) return false;
    const QRect line = DrawRect(), rect = control.rect.translated(XOffset(), line.y());
    const QRect head(XOffset(), line.y(), Param->HeadWidth - XOffset(), line.height());
    // With HeadWidth 100 and XOffset 10, the head reaches from 10 to 99. A control at 80 that is
    // 30 wide starts at 90, so 10 pixels of it are seen.
    const QRect seen = rect & head & Param->Owner->rect().adjusted(0, fixedHeight_, 0, 0);
    const bool isSeen = isShown() && !seen.isEmpty();
    control.widget->setGeometry(rect);
    // A mask counts from the widget's own corner, hence the shift back. When nothing is seen, the
    // old mask stays, as the control is hidden anyway.
    if (seen == rect)
        control.widget->clearMask();
    else if (isSeen)
        control.widget->setMask(seen.translated(-rect.topLeft()));
    control.widget->setVisible(isSeen);
    return isSeen;
}

// Place and state.

void TDorvLine3::setGroup(TDorvLineGroup3* group) {
    if (group == group_) return;
    group_ = group;
    RedrawMe();
}

// The lines come right after their group: with the group at 4, the line at 6 has index 1.
int TDorvLine3::GetIndexInGroup() const { return group_ ? GlobalIndex() - group_->GlobalIndex() - 1 : Index(); }

bool TDorvLine3::Expanded() const { return !group_ || group_->Expanded(); }

// The line's own flag comes first. Under a visible group it then depends on whether that is open;
// under a hidden one, only on whether the group takes its lines along.
bool TDorvLine3::isShown() const {
    if (!Visible() || !group_) return Visible();
    return group_->Visible() ? group_->Expanded() : !group_->HideLineIfHideGroup();
}

// A line that stays visible without its group has no header above it and isn't indented.
int TDorvLine3::XOffset() const {
    const bool isIndented = group_ && (group_->Visible() || group_->HideLineIfHideGroup());
    return isIndented && Param ? Param->Paragraph : 0;
}

int TDorvLine3::WidthHead() const { return Param ? Param->HeadWidth : 0; }

const TDorvLineSkinData* TDorvLine3::skin() const { return skinEntry<TDorvLineSkinData>(); }

int TDorvLine3::TopSelectionOffset() const { return skin() ? skin()->TopSelectionOffset : 2; }

int TDorvLine3::BottomSelectionOffset() const { return skin() ? skin()->BottomSelectionOffset : 3; }

// Showing is refused while a hidden group takes its lines along; hiding works at any time.
void TDorvLine3::SetVisible(bool isVisible) {
    if (isVisible && group_ && !group_->Visible() && group_->HideLineIfHideGroup()) return;
    SelectionLine::SetVisible(isVisible);
}

// On a change, selections and controls all get the new state, whatever they had before.
void TDorvLine3::SetEnabled(bool isEnabled) {
    if (isEnabled == isSwitchedOn()) return;
    for (const auto& selection : selections_) selection->SetEnabled(isEnabled);
    for (const Control& control : controls_)
        if (control.widget) control.widget->setEnabled(isEnabled);
    SelectionLine::SetEnabled(isEnabled);
}

void TDorvLine3::SetShowHint(bool showsHint) {
    SelectionLine::SetShowHint(showsHint);
    for (const auto& selection : selections_) selection->SetShowHint(showsHint);
}

// The mouse.

int TDorvLine3::HitTest(const QPoint& point, TDorvDrawItem3* selection) {
    // The cast isn't checked: `selection` has to be null or a TDorvSelection3.
    return gesture_.hitTest(point, static_cast<TDorvSelection3*>(selection));
}

int TDorvLine3::MouseDown(Qt::MouseButton button, Qt::KeyboardModifiers modifiers, int x, int y) {
    return gesture_.press(button, modifiers, {x, y});
}

int TDorvLine3::MouseMove(Qt::KeyboardModifiers modifiers, int x, int y, bool& accept) {
    return gesture_.move(modifiers, {x, y}, accept);
}

int TDorvLine3::MouseUp(Qt::MouseButton button, Qt::KeyboardModifiers modifiers, int x, int y) {
    return gesture_.release(button, modifiers, {x, y});
}

bool TDorvLine3::DblClick(const QPoint& point) {
    // From the container to the track: with HeadWidth 100 and the line at y 40, (150, 50) becomes
    // (50, 10).
    const QPoint inside = point - QPoint(Param->HeadWidth, DrawRect().y());
    for (TDorvSelection3* selection : selectionsBetween(inside.x(), inside.x()))
        if (selection->DblClick(inside)) return true;
    SelectionLine::DblClick(point);
    return true;
}

// Painting.

QRect TDorvLine3::GetRectForPaint() const {
    // The indent moves the left edge inwards, and a skin's DrawOffset moves the top up: 40 becomes
    // 37 for an offset of 3.
    return DrawRect().adjusted(XOffset(), skin() ? -skin()->DrawOffset : 0, 0, 0);
}

void TDorvLine3::DrawItem(QPainter& painter, const QRect& rect) {
    if (!DefaultDraw()) return;
    // The painted rectangle starts behind the indent, so the head is shorter by it. With 100 and
    // 10 the track begins at 90 here, which is 100 in the container.
    const int headWidth = std::max(Param->HeadWidth - XOffset(), 0);
    const QRect head(0, 0, headWidth, rect.height());
    const QRect track(headWidth, 0, rect.width() - headWidth, rect.height());
    if (skin())
        drawWithSkin(painter, head, track, *skin());
    else
        drawPlain(painter, head, track);
    DrawInternalArea(painter, track);
}

void TDorvLine3::drawPlain(QPainter& painter, const QRect& head, const QRect& track) const {
    const QPalette palette = QGuiApplication::palette();
    const QColor face = palette.color(QPalette::Button);
    const QColor ground = Enabled() ? util::ColorChannelsChange(face, Selected() ? 90 : 30) : face;
    const QColor edge = palette.color(QPalette::Dark);
    controls::drawSurface(painter, head, 0, face, edge);
    controls::drawSurface(painter, track, 0, ground, edge);
    // Stays on the painter for the caption, which DrawInternalArea() draws next.
    painter.setPen(palette.color(Enabled() ? QPalette::Active : QPalette::Disabled, QPalette::ButtonText));
}

void TDorvLine3::drawWithSkin(QPainter& painter, const QRect& head, const QRect& track,
                              const TDorvLineSkinData& skin) const {
    // A state without a picture of its own falls back: disabled to selected or normal, selected to
    // normal.
    const auto choose = [this](const QRect& normal, const QRect& selected, const QRect& disabled) {
        if (!Enabled() && !disabled.isEmpty()) return disabled;
        return Selected() && !selected.isEmpty() ? selected : normal;
    };
    const auto draw = [&](const QRect& target, const QRect& source, const QRect& client) {
        if (!target.isEmpty() && !source.isEmpty())
            drawSkinPiece(painter, *Param->SkinData, skin, target, source, client);
    };
    // The cursor can't go to the left and the right end of the track.
    const ParentQueries& parent = *Param->Parent;
    // A negative limit means none. The clamps keep 0 ≤ left ≤ right ≤ width, so no piece gets a
    // negative width: for a width of 500 and limits at pixels 100 and 700, the pieces are 100, 0
    // and 400 wide, in the order drawn.
    const double min = parent.minCursorPos(), max = parent.maxCursorPos();
    const int width = std::max(track.width(), 0);
    const int left = min < 0 ? 0 : std::clamp(parent.posToPixel(min), 0, width);
    const int right = max < 0 ? width : std::clamp(parent.posToPixel(max), left, width);
    draw({track.x(), 0, left, track.height()}, choose(skin.LeftLineRect, skin.SelLeftLineRect, skin.DisLeftLineRect),
         skin.ClRect);
    draw({track.x() + right, 0, width - right, track.height()},
         choose(skin.RightLineRect, skin.SelRightLineRect, skin.DisRightLineRect), skin.ClRect);
    draw({track.x() + left, 0, right - left, track.height()},
         choose(skin.SkinRect, skin.ActivedRect, skin.DisabledRect), skin.ClRect);
    draw(head, choose(skin.HeaderRect, skin.HeaderSelectedRect, skin.HeaderDisabledRect), skin.HeaderClientRect);
    painter.setPen(Enabled() ? skin.TextColor : skin.DisabledTextColor);
}

// The caption is drawn first, so selections cover it.
void TDorvLine3::DrawInternalArea(QPainter& painter, const QRect& rect) {
    if (rect.isEmpty()) return;
    util::DrawAlignText(painter, Caption(), rect, GetFont(), TLTextAlign());
    // These pixels count from the start of the track, so the range begins at 0 and not at
    // rect.x().
    const auto seen = selectionsBetween(0, rect.width());
    for (TDorvSelection3* selection : seen) selection->Draw(painter);
    if (Param->Superposition != spInsertIn) return;
    // What is covered shines through; the selected one is on top.
    painter.setOpacity(static_cast<qreal>(Param->TransparentCrossSelection));
    // With A and B, and A selected, both are drawn solid first, then B and at last A with the
    // opacity. On a line that isn't selected, the order stays as it is.
    TDorvSelection3* top = Selected() ? selectSelection_ : nullptr;
    for (TDorvSelection3* selection : seen)
        if (selection != top) selection->Draw(painter);
    // The selected one may lie outside the visible range, and then it is left out.
    if (top && std::ranges::find(seen, top) != seen.end()) top->Draw(painter);
    painter.setOpacity(1);
}

}  // namespace folioport::mediacontrols
