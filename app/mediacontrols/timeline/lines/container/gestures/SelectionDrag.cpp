/*
 * Drags a selection along its line or onto another one. begin stores the distance from the
 * selection's start to the grabbed point, and moveTo uses it to turn the pointer into a wanted
 * time span. place limits that span, asks the handler and lets Snapping find a spot; the result is
 * kept in MoveStart and MoveEnd of the shared parameters and in place_ and insertIndex_. draw, the
 * guides and drop read these, and do so only if hasPlace agrees.
 */
#include "app/mediacontrols/timeline/lines/container/gestures/SelectionDrag.h"

#include <algorithm>
#include <cmath>

#include "app/controls/drawSurface.h"
#include "app/mediacontrols/timeline/clips/selection/TDorvSelection3.h"
#include "app/mediacontrols/timeline/lines/container/Snapping.h"
#include "app/mediacontrols/timeline/lines/container/TDorvLineContainer3.h"
#include "app/mediacontrols/timeline/lines/container/drawTimeFrame.h"
#include "app/mediacontrols/timeline/lines/line/LinePlacement.h"
#include "app/mediacontrols/timeline/lines/line/TDorvLine3.h"

namespace folioport::mediacontrols {

SelectionDrag::SelectionDrag(TDorvLineContainer3& container, TDorvSelection3* selection)
    : ContainerDrag(container), selection_(selection), line_(asLine(selection->OwnerItem)) {}

const TDorvBaseLine3* SelectionDrag::source() const { return line_; }

bool SelectionDrag::needs(const TDorvDrawItem3* item) const { return item == selection_ || item == line_; }

void SelectionDrag::forget(const TDorvDrawItem3* item) {
    if (item == target_) target_ = nullptr;
}

bool SelectionDrag::begin(const QPoint& point) {
    bool accept = true;
    if (!raise(param_.Events->OnStartSelDrag, line_, selection_, accept) || !accept) return false;
    pointerX_ = point.x();
    // The head's width is taken off before pixels become time. With one unit per pixel, a head of
    // 100, the pointer at 150 and a start of 30, the offset is 20; at pointer 180 the start
    // becomes 60.
    grabOffset_ = param_.Parent->pixelToPos(pointerX_ - param_.HeadWidth) - selection_->StartPos();
    return true;
}

void SelectionDrag::moveTo(const QPoint& point) {
    TDorvLine3* target = asLine(container_.GetItem(std::min(targetAt(point), container_.GetItemCount() - 1)));
    // place and showGuides work from these two members, so both must be set first.
    pointerX_ = point.x();
    target_ = target;
    if (target_) place();
    // The handler called in place may have ended the drag.
    if (isOver()) return;
    showGuides();
    container_.update();
}

void SelectionDrag::place() {
    double start = param_.Parent->pixelToPos(pointerX_ - param_.HeadWidth) - grabOffset_;
    const double length = selection_->length();
    const double min = param_.ParamMinPos(), max = param_.ParamMaxPos();
    // The left bound comes last and therefore wins. In a range of 0 to 100, a selection of length
    // 120 is first put at −20, then at 0.
    if (param_.UseRBoundWhenMoveSelection) start = std::min(start, max - length);
    if (param_.UseLBoundWhenMoveSelection) start = std::max(start, min);
    param_.MoveStart = start;
    param_.MoveEnd = start + length;

    isAccepted_ = target_->Enabled();
    if (!isAccepted_) return;
    if (!raise(param_.Events->OnMoveSelDrag, selection_, target_, param_.MoveStart, param_.MoveEnd, isAccepted_))
        return;
    // forget may have cleared target_ during the handler. On this and the earlier returns place_
    // keeps its old value, which hasPlace hides behind target_ and isAccepted_.
    if (!isAccepted_ || !target_) return;
    place_ = Snapping(container_)
                 .CorrectSuperPos(param_.MoveStart, param_.MoveEnd, -1, selection_, target_,
                                  param_.MoveStart < selection_->StartPos(), pointerX_, insertIndex_);
}

void SelectionDrag::showGuides() const {
    if (!param_.Parent->fullSelBound()) return;
    double start = param_.MoveStart, end = param_.MoveEnd;
    // Without a place the guides go back to where the selection is now.
    if (!hasPlace()) {
        start = selection_->StartPos();
        end = selection_->EndPos();
    }
    // The end is exclusive, so its guide is on the last pixel inside.
    container_.showGuides({param_.Parent->posToPixel(start), param_.Parent->posToPixel(end) - 1});
}

void SelectionDrag::drop() {
    if (!hasPlace()) return;
    // Copied because the calls below can run handlers, and forget may then clear target_ while the
    // shared span may change.
    TDorvLine3 *line = line_, *target = target_;
    TDorvSelection3* selection = selection_;
    const double start = param_.MoveStart, end = param_.MoveEnd;
    if (target == line && start == selection->StartPos() && end == selection->EndPos()) return;
    if (target != line) container_.MoveSelection(selection, target, target->GetSelectionCount());
    // Here the neighbours make room, so the span passed on comes from the pointer itself and not
    // from MoveStart and MoveEnd.
    if (place_ == Snapping::insertBetween) {
        const double pointer = param_.Parent->pixelToPos(pointerX_ - param_.HeadWidth);
        // With its length unchanged, the selection is moved as a whole; the tolerance absorbs
        // rounding. A span of 5 to 13 for a selection of length 10 sets both edges instead.
        LinePlacement(*target).SeparateContinualSelection(insertIndex_, selection, pointer - grabOffset_,
                                                          pointer - grabOffset_ + selection->length());
    } else if (std::abs(end - start - selection->length()) < 0.0001) {
        selection->Move(start);
    } else {
        selection->SetPos(start, end);
    }
    target->setSelectSelection(selection);
    if (target != line) target->SetSelected(true);
    if (isOver() || selection->IsDeleted || target->IsDeleted) return;
    // The last argument is the line the selection came from, kept since the constructor, as its
    // owner may be another by now.
    raise(param_.Events->OnEndSelDrag, target, selection, line);
}

void SelectionDrag::draw(QPainter& painter) const {
    if (!hasPlace()) return;
    if (place_ == Snapping::insertBetween)
        drawInsertion(painter);
    else
        drawTimeFrame(painter, *target_, param_.MoveStart, param_.MoveEnd, param_.Events->OnDragRectDraw);
}

void SelectionDrag::drawInsertion(QPainter& painter) const {
    // The sign tells the side and the number is the index plus one: 3 means behind selection 2, −3
    // means before selection 2.
    const bool isAfter = insertIndex_ > 0;
    const TDorvSelection3* neighbour = target_->GetSelection(isAfter ? insertIndex_ - 1 : -insertIndex_ - 1);
    if (!neighbour) return;
    const QRect place = neighbour->DrawRect(), line = target_->DrawRect();
    const QRect mark(place.x() + (isAfter ? place.width() : 0) + param_.HeadWidth - 2, line.y(), 4, line.height());
    bool isDefault = true;
    // A handler that clears isDefault has drawn the mark itself.
    if (!raise(param_.Events->OnDragRectDraw, painter, mark, isDefault) || !isDefault) return;
    const QColor color = param_.Parent->moveRectColor();
    controls::drawSurface(painter, mark, 0, {}, color);
    // An arrowhead towards the neighbour.
    const int middle = line.y() + line.height() / 2;
    // The columns are 4, 4, 2, 2 and 0 pixels high, so the arrowhead tapers away from the mark.
    for (int column = 0; column < 5; ++column) {
        const int half = 2 - column / 2;
        const int x = isAfter ? mark.x() - 1 - column : mark.x() + mark.width() + column;
        painter.fillRect(x, middle - half, 1, 2 * half, color);
    }
}

}  // namespace folioport::mediacontrols
