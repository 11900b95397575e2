/*
 * Works out where a selection may go on its line, given the bounds of the time range and the other
 * selections. CorrectSuperPos is the entry for moves and trims: it limits the span, lets the align
 * handler snap it, then clears overlaps, for whole moves through ExistFreeSpace. The remaining
 * methods round a trimmed edge, or make room by shifting neighbours, in time units or in pixels.
 * With spInsertIn as Superposition, overlaps are left alone.
 */
#include "app/mediacontrols/timeline/lines/line/LinePlacement.h"

#include <algorithm>
#include <cmath>

#include "app/mediacontrols/timeline/clips/selection/TDorvSelection3.h"
#include "app/mediacontrols/timeline/lines/line/TDorvLine3.h"

namespace folioport::mediacontrols {

std::vector<TimeSpan> LinePlacement::others(const TDorvSelection3* selection) const {
    std::vector<TimeSpan> spans = line_.times();
    // times() is in the order of the selection indices, so the index finds its own span. A
    // selection of another line has none here, and all spans stay obstacles.
    if (selection && selection->OwnerItem == &line_) spans.erase(spans.begin() + selection->Index());
    return spans;
}

void LinePlacement::keepInBounds(double& start, double& end) const {
    const TDorvTimeLineParam3& param = *line_.Param;
    const double min = param.ParamMinPos(), max = param.ParamMaxPos(), length = end - start;
    double place = start;
    // In a range of 0 to 100, a span of 90 to 110 becomes 80 to 100. One of length 120 starts at 0
    // and sticks out on the right.
    if (param.UseRBoundWhenMoveSelection) place = std::min(place, std::max(max - length, min));
    if (param.UseLBoundWhenMoveSelection) place = std::max(place, min);
    if (place == start) return;
    start = place;
    end = place + length;
}

// first is the edge that moves and second the one that stays, so for moveEnd first is the later
// one; for moveWhole they are start and end. Only a whole move can answer false.
bool LinePlacement::CorrectSuperPos(double& first, double& second, TDorvSelection3* selection, Move move, int snapClass,
                                    bool startFirst) const {
    const TDorvTimeLineParam3& param = *line_.Param;
    const double min = param.ParamMinPos(), max = param.ParamMaxPos();
    if (move == moveWhole)
        keepInBounds(first, second);
    else if (param.UseLBoundWhenMoveSelection)
        first = std::max(first, min);
    if (param.Parent->alignInterval() > 0 && snapClass >= 0 && param.OnCheckAlign)
        param.OnCheckAlign(first, second, snapClass, move, startFirst, selection);

    if (move == moveWhole) {
        // The align handler may have pushed the span out again.
        keepInBounds(first, second);
        if (param.Superposition == spInsertIn) return true;
        if (!ExistFreeSpace(first, second, selection)) return false;
        // ExistFreeSpace may have shifted the span past a bound, which is refused. A span that
        // begins at min may exceed max, as it may simply be too long.
        return !(param.UseRBoundWhenMoveSelection && second > max && first > min) &&
               !(param.UseLBoundWhenMoveSelection && first < min);
    }
    if (param.Superposition == spInsertIn) return true;
    for (const TimeSpan& other : others(selection)) {
        const bool isInside =
            move == moveStart ? other.start <= first && first < other.end : other.start < first && first <= other.end;
        // Catches a fast mouse that has jumped over a whole neighbour. With another at 10 to 20
        // and the end at 40, a start at 15 is inside and one at 5 swallows it; both become 20.
        const bool isSwallowed =
            move == moveStart ? first <= other.start && second > other.end : second < other.start && first >= other.end;
        if (isInside || isSwallowed) first = move == moveStart ? other.end : other.start;
    }
    return true;
}

// Tries one shift, to the side of the first overlapping selection, then checks again. Against 10
// to 20, a span of 12 to 18 goes to 20 to 26, and one of 8 to 14 to 4 to 10. Touching is no
// overlap. start and end stay shifted even when the answer is false.
bool LinePlacement::ExistFreeSpace(double& start, double& end, const TDorvSelection3* selection) const {
    const std::vector<TimeSpan> spans = others(selection);
    const auto overlaps = [&](const TimeSpan& other) { return start < other.end && end > other.start; };
    const auto found = std::ranges::find_if(spans, overlaps);
    if (found == spans.end()) return true;
    const double length = end - start;
    if (start > found->start || end >= found->end) {
        start = found->end;
        end = start + length;
    } else {
        end = found->start;
        start = end - length;
    }
    return std::ranges::none_of(spans, overlaps);
}

double LinePlacement::leastLength(const TDorvSelection3& selection) {
    // Both fades have to fit: 2.6 and 1.7 need 4.
    const double fades = std::trunc(selection.FadeIn() + selection.FadeOut());
    return selection.FadeEnabled() ? std::max(fades, 1.0) : 1;
}

double LinePlacement::wholeEdge(double edge, const TDorvSelection3& selection, Move move) const {
    const double whole = std::trunc(edge);
    // Rounding down must not make the selection too short. With a start of 5.5 and a least length
    // of 1, an end of 6.8 stays, since 6 would leave 0.5.
    if (move == moveEnd) return whole - selection.StartPos() < leastLength(selection) ? edge : whole;
    double free = line_.Param->UseLBoundWhenMoveSelection ? std::max(whole, line_.Param->ParamMinPos()) : whole;
    if (line_.Param->Superposition != spInsertIn)
        for (const TimeSpan& other : others(&selection))
            if (other.end <= edge) free = std::max(free, other.end);
    return free;
}

int LinePlacement::GetInsertSelectionIndex(int x, const TDorvSelection3* selection) const {
    const double time = line_.Param->Parent->pixelToPos(x - line_.Param->HeadWidth);
    const std::vector<TimeSpan>& spans = line_.times();
    const auto found =
        std::ranges::find_if(spans, [time](const TimeSpan& span) { return span.start <= time && time <= span.end; });
    if (found == spans.end()) return selection->Index() + 1;
    // Counted from one so that the first selection can have a sign too: positive goes behind the
    // selection found, negative before it.
    const int place = static_cast<int>(found - spans.begin()) + 1;
    return found->start >= selection->StartPos() ? place : -place;
}

void LinePlacement::SeparateContinualSelection(int place, TDorvSelection3* selection, double start, double end) const {
    const TDorvSelection3* target = line_.GetSelection(std::abs(place) - 1);
    if (!target) return;
    // Both spans are stored before anything moves, since the last step needs the goal as it was.
    const TimeSpan old{selection->StartPos(), selection->EndPos()}, goal{target->StartPos(), target->EndPos()};
    const bool movesRight = place > 0;
    // Their order may change meanwhile.
    std::vector<TDorvSelection3*> between;
    for (int i = 0; i < line_.GetSelectionCount(); ++i) {
        TDorvSelection3* other = line_.GetSelection(i);
        const bool isBetween = movesRight ? other->StartPos() >= old.start && other->EndPos() <= goal.end
                                          : other->StartPos() <= old.start && other->EndPos() >= goal.end;
        if (isBetween && other != selection) between.push_back(other);
    }
    // They close the gap by the length of the moved selection. With it at 0 to 10, others at 10 to
    // 15 and 15 to 25 and place 3, these go to 0 to 5 and 5 to 15, and it lands at 15 to 25.
    for (TDorvSelection3* other : between) other->Move(other->StartPos() + (movesRight ? -old.length() : old.length()));
    // If the wanted span doesn't reach the goal, the selection goes where the pointer has it.
    if (goal.start > end || goal.end < start)
        selection->Move(start);
    else
        selection->Move(movesRight ? goal.end - old.length() : goal.start);
}

bool LinePlacement::MoveSelection(int x1, int x2, bool noApply, bool pushRight, TDorvSelection3* selection, int minLeft,
                                  int maxRight) const {
    if (!selection) return false;
    const int width = x2 - x1;
    // x1 and x2 are pixels that include the head. The width is kept when a limit is hit.
    if (x1 < minLeft) {
        x1 = minLeft;
        x2 = x1 + width;
    } else if (x2 > maxRight) {
        x2 = maxRight;
        x1 = x2 - width;
    }
    const int head = line_.Param->HeadWidth;
    const auto placeAt = [&](TDorvSelection3* moved, int left, int right) {
        const QRect rect = moved->DrawRect();
        // With noApply this is only a test for room.
        if (!noApply) moved->SetDrawRect({left - head, rect.y(), right - left, rect.height()});
    };
    std::vector<TDorvSelection3*> others;
    for (int i = 0; i < line_.GetSelectionCount(); ++i)
        if (line_.GetSelection(i) != selection) others.push_back(line_.GetSelection(i));
    const auto isInTheWay = [&](const TDorvSelection3* other) {
        const int left = other->DrawRect().x() + head, right = left + other->Width();
        return left < x2 && x1 < right;
    };
    // The place grows by all that it pushes.
    int left = x1, right = x2;
    for (auto found = std::ranges::find_if(others, isInTheWay); found != others.end();
         found = std::ranges::find_if(others, isInTheWay)) {
        TDorvSelection3* pushed = *found;
        // Taken out so that it is pushed once at most and the loop ends.
        others.erase(found);
        const int pushedWidth = pushed->Width();
        if (pushRight) {
            // The pushed one goes to the new end. For a place of 100 to 150, one 30 wide goes to
            // 150 to 180, and the next is tested against 100 to 180.
            x2 += pushedWidth;
            if (x2 > maxRight) return false;
            placeAt(pushed, x2 - pushedWidth, x2);
        } else {
            x1 -= pushedWidth;
            if (x1 < minLeft) return false;
            placeAt(pushed, x1, x1 + pushedWidth);
        }
    }
    placeAt(selection, left, right);
    return true;
}

}  // namespace folioport::mediacontrols
