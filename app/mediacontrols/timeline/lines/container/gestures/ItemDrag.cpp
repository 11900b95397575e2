/*
 * Carries a line or a whole group to another position in the container. After begin has the
 * handler's consent, moveTo turns the pointer into a target index and, for a line, into the group
 * that would take it; when either changes, the handler is asked whether it accepts the place. draw
 * and drop both go through landing, so the mark on screen is the place where the item goes. A
 * refusal or a landing of −1 leaves nothing to draw or move.
 */
#include "app/mediacontrols/timeline/lines/container/gestures/ItemDrag.h"

#include <algorithm>

#include "app/mediacontrols/timeline/lines/container/TDorvLineContainer3.h"
#include "app/mediacontrols/timeline/lines/line/TDorvLine3.h"
#include "app/mediacontrols/timeline/lines/line/TDorvLineGroup3.h"

namespace folioport::mediacontrols {

bool ItemDrag::begin(const QPoint&) {
    bool accept = true;
    TDorvLine3* line = asLine(item_);
    const bool goesOn = line ? raise(param_.Events->OnStartLineDrag, line, accept)
                             : raise(param_.Events->OnStartGroupDrag, asGroup(item_), accept);
    return goesOn && accept;
}

void ItemDrag::moveTo(const QPoint& point) {
    const int target = targetAt(point);
    TDorvLineGroup3* group = asLine(item_) ? groupAt(target, point) : nullptr;
    // The handler is asked again only when the target or the group changes, not for each pixel.
    if (target == target_ && group == group_) return;
    target_ = target;
    if (group != group_) {
        if (group_) group_->SelectHeader(false);
        group_ = group;
        if (group_) group_->SelectHeader(true);
    }
    container_.update();
    tellMove();
}

TDorvLineGroup3* ItemDrag::groupAt(int target, const QPoint& point) const {
    // A target past the end is tested against the last item. A line answers with its own group,
    // and a group with itself, except on its header, where the dragged line stays outside it.
    TDorvBaseLine3* item = container_.GetItem(std::min(target, container_.GetItemCount() - 1));
    if (const TDorvLine3* line = asLine(item)) return line->Group();
    return item && item->HitTest(point) != TDorvLineGroup3::onHeader ? asGroup(item) : nullptr;
}

void ItemDrag::tellMove() {
    // Reset before each question, so that an earlier refusal doesn't carry over to the new place.
    isAccepted_ = true;
    if (TDorvLine3* line = asLine(item_)) {
        const int header = group_ ? group_->GlobalIndex() : -1;
        // With the header at 4, target 6 is index 1 in the group. Target 4, the header itself,
        // would give −1 and is raised to 0.
        const int indexInGroup = group_ ? std::max(target_ - header - 1, 0) : -1;
        raise(param_.Events->OnMoveLineDrag, line, group_, container_.GlobalIndexToLineIndex(target_), indexInGroup,
              target_, isAccepted_);
    } else {
        raise(param_.Events->OnMoveGroupDrag, asGroup(item_), container_.GlobalIndexToGroupIndex(target_), target_,
              isAccepted_);
    }
}

int ItemDrag::landing() const { return asLine(item_) ? landingOfLine() : landingOfGroup(); }

int ItemDrag::landingOfLine() const {
    if (group_) {
        const int header = group_->GlobalIndex();
        // A place before the header would be outside the group, so it becomes the one just behind.
        // A collapsed group takes the line at its end: header 4 with 3 lines gives 8.
        if (target_ == header && group_->Expanded()) return header + 1;
        return group_->Expanded() ? target_ : header + 1 + group_->LineCount();
    }
    return container_.list().landingOutsideGroups(item_->GlobalIndex(), target_);
}

int ItemDrag::landingOfGroup() const {
    // A group at 2 with 3 lines has behind = 6. Over a line of another group it lands before that
    // group's header, never inside; if that header is at 6, nothing would change and the answer is
    // −1.
    const int own = item_->GlobalIndex(), behind = own + 1 + asGroup(item_)->LineCount();
    const TDorvLine3* line = asLine(container_.GetItem(target_));
    if (!line || !line->Group()) return std::min(target_, container_.GetItemCount());
    if (line->Group() == item_) return own;
    const int header = line->Group()->GlobalIndex();
    return header == behind ? -1 : header;
}

void ItemDrag::drop() {
    const int before = isAccepted_ ? landing() : -1;
    if (before < 0) return;
    if (TDorvLine3* line = asLine(item_)) {
        // The old place must be read before the move, which changes it.
        TDorvLineGroup3* oldGroup = line->Group();
        const int oldIndex = line->GetIndexInGroup();
        container_.moveLineBefore(line, group_, before);
        raise(param_.Events->OnEndLineDrag, line, oldGroup, oldIndex);
    } else {
        TDorvLineGroup3* group = asGroup(item_);
        const int oldIndex = group->Index(), oldGlobalIndex = group->GlobalIndex();
        container_.moveGroupBefore(group, before);
        raise(param_.Events->OnEndGroupDrag, group, oldIndex, oldGlobalIndex);
    }
}

void ItemDrag::end() {
    if (group_) group_->SelectHeader(false);
    group_ = nullptr;
    ContainerDrag::end();
}

void ItemDrag::forget(const TDorvDrawItem3* item) {
    if (item == group_) group_ = nullptr;
}

void ItemDrag::draw(QPainter& painter) const {
    const int before = isAccepted_ ? landing() : -1;
    if (before < 0) return;
    int y = 0;
    const TDorvBaseLine3* next = container_.GetItem(before);
    if (next && container_.ItemIsVisible(next)) {
        y = next->DrawRect().y();
        // An item scrolled under the fixed lines gets its mark at their lower edge instead of on
        // top of them.
        if (!container_.isFixed(next)) y = std::max(y, container_.fixedHeight());
    } else if (const TDorvBaseLine3* last = container_.GetPreviousVisibleItem(before)) {
        y = last->DrawRect().y() + last->Height();
    }
    painter.fillRect(0, y - 1, container_.width(), 2, param_.Parent->moveRectColor());
}

}  // namespace folioport::mediacontrols
