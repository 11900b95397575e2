/*
 * Holds a curve's points sorted by time, works out its value at a given time, and refits it when
 * the selection is trimmed. Edits of the points end in changed, which drops the rounded samples
 * and tells the subclass. During a trim, edge_ is the index of the point that follows the
 * selection's edge: BeginExternChange sets it, trim moves it, and EndExternChange deletes the
 * points beyond it. Methods that go on working after an event handler hold a KeepDeleted first,
 * because a handler may delete the curve.
 */
#include "app/mediacontrols/timeline/clips/envelope/EnvelopeCurve.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "app/mediacontrols/timeline/items/KeepDeleted.h"

namespace folioport::mediacontrols {

namespace {

bool isFinite(const TDorvPoint& point) { return std::isfinite(point.X) && std::isfinite(point.Y); }

double valueOnLine(const TDorvPoint& first, const TDorvPoint& second, double time) {
    // Two points at one time form a vertical step, where the division would fail. Outside the pair
    // the line goes on: from (0, 0) to (10, 1), time 15 gives 1.5.
    if (first.X == second.X) return second.Y;
    return std::lerp(first.Y, second.Y, (time - first.X) / (second.X - first.X));
}

TDorvPoint between(const TDorvPoint& one, const TDorvPoint& other, double share) {
    return {std::lerp(one.X, other.X, share), std::lerp(one.Y, other.Y, share)};
}

/// Each corner becomes a curve from the middle of one line to the middle of the next, pulled towards the corner.
std::vector<TDorvPoint> roundedCorners(std::span<const TDorvPoint> points) {
    constexpr int steps = 32;
    std::vector<TDorvPoint> result;
    // Needs three points or more, or the unsigned size() - 2 wraps around; corners sees to that.
    // Three points give 32 + 2 = 34 samples.
    result.reserve((points.size() - 2) * steps + 2);
    result.push_back(points.front());
    for (std::size_t corner = 1; corner + 1 < points.size(); ++corner) {
        const TDorvPoint& middle = points[corner];
        const TDorvPoint begin = between(points[corner - 1], middle, 0.5);
        const TDorvPoint end = between(middle, points[corner + 1], 0.5);
        for (int step = 0; step < steps; ++step) {
            const double share = static_cast<double>(step) / (steps - 1);
            const TDorvPoint in = between(begin, middle, share), out = between(middle, end, share);
            // A cubic Bézier curve with both inner control points on the corner. Halfway, the
            // corner weighs 6/8 and the two ends 1/8 each, so points with the values 0, 1, 0 come
            // up to 0.875.
            result.push_back(between(between(in, middle, share), between(middle, out, share), share));
        }
    }
    result.push_back(points.back());
    return result;
}

}  // namespace

void EnvelopeCurve::SetType(TDorvTLEnvelopeType type) {
    if (type == type_) return;
    KeepDeleted keepDeleted;
    // A running trim ends under the old type, since isStraight decides there whether points are
    // deleted.
    EndExternChange();
    type_ = type;
    // Goes from the back so that the indices still to come stay right: of five points, 3, 2 and 1
    // are deleted.
    if (isStraight())
        for (int index = GetCountNew() - 2; index > 0; --index) DeletePoint(index);
    // For a constant, SetValueY writes the value to all points, so the first point's value wins.
    if (type_ == etConstant) SetValueY(0, GetValueY(0));
    changed();
}

TDorvPoint EnvelopeCurve::GetValue(int index) const {
    return exists(index) ? points_[static_cast<std::size_t>(index)] : TDorvPoint();
}

void EnvelopeCurve::SetValue(int index, const TDorvPoint& point) {
    if (exists(index) && isFinite(point)) movePoint(index, point);
}

void EnvelopeCurve::SetValueY(int index, double y) {
    if (!exists(index) || !std::isfinite(y)) return;
    points_[static_cast<std::size_t>(index)].Y = y;
    if (type_ == etConstant)
        for (TDorvPoint& point : points_) point.Y = y;
    changed();
}

int EnvelopeCurve::movePoint(int index, const TDorvPoint& point) {
    TDorvPoint moved = point;
    // The added unit can carry the point past the next one. With times 0, 0.3, 0.5 and 10, moving
    // index 1 to 0 makes it 1, and it ends up at index 2.
    if (index > 0 && GetValueX(index - 1) == moved.X) moved.X += 1;
    const bool staysBetween = (index == 0 || GetValueX(index - 1) <= moved.X) &&
                              (index + 1 == GetCountNew() || moved.X <= GetValueX(index + 1));
    if (staysBetween) {
        points_[static_cast<std::size_t>(index)] = moved;
    } else {
        // erase forgets edge_ when it removes that very point, so it is set again after the
        // insertion. FindIndex must run after erase, to count in the list without the point.
        const bool isEdge = index == edge_;
        erase(index);
        index = FindIndex(moved.X);
        insert(index, moved);
        if (isEdge) edge_ = index;
    }
    SetValueY(index, moved.Y);
    return index;
}

int EnvelopeCurve::AddPoint(double x, double y) {
    if (!isFinite({x, y}) || (isStraight() && GetCountNew() >= 2)) return -1;
    const int index = FindIndex(x);
    // A further point of a constant takes over the shared value, whatever y says. No event is sent
    // here; that is left to the caller.
    insert(index, {x, type_ == etConstant && !points_.empty() ? points_.front().Y : y});
    changed();
    return index;
}

void EnvelopeCurve::DeletePoint(int index) {
    // While handlers are told of a point, deleting it again does nothing; otherwise a handler that
    // does so would recurse without end.
    if (!exists(index) || GetValue(index) == deleted_) return;
    KeepDeleted keepDeleted;
    const TDorvPoint point = GetValue(index);
    // The point is still in the list while the handler runs. The former value is put back
    // afterwards, since a handler may delete another point and so nest these calls.
    const auto outer = std::exchange(deleted_, point);
    deletingPoint(index);
    deleted_ = outer;
    if (GetValue(index) != point) {  // the handler has changed the list
        index = static_cast<int>(std::ranges::find(points_, point) - points_.begin());
        if (!exists(index)) return;
    }
    erase(index);
    changed();
}

void EnvelopeCurve::Clear() {
    if (GetCountNew() < 2) return;
    points_.erase(points_.begin() + 1, points_.end() - 1);
    // The edge's index may no longer exist, so a running trim is given up. No events tell of the
    // removed points.
    edge_ = -1;
    for (TDorvPoint& point : points_) point.Y = (minY_ + maxY_) / 2;
    changed();
}

void EnvelopeCurve::SetMinY(double value) {
    if (!std::isfinite(value) || value == minY_) return;
    minY_ = value;
    // The samples don't depend on the range, so they are kept and just the subclass is told.
    curveChanged();
}

void EnvelopeCurve::SetMaxY(double value) {
    if (!std::isfinite(value) || value == maxY_) return;
    maxY_ = value;
    curveChanged();
}

double EnvelopeCurve::GetEnvelopeValue(double time) const {
    if (type_ == etRamp) return LineValueBetweenPoint(0, 1, time);
    const std::span<const TDorvPoint> all = corners();
    if (all.empty()) return 0;
    auto next = all.begin();
    const auto isBefore = [time](const TDorvPoint& point) { return point.X < time; };
    // The last place serves if the corner before it still lies before the time; then a short walk
    // forward is enough. When time has gone back or the corners have become fewer, a binary search
    // takes over.
    if (isReading_ && lastCorner_ < std::ssize(all) && (lastCorner_ == 0 || isBefore(all[lastCorner_ - 1])))
        next = std::find_if_not(all.begin() + lastCorner_, all.end(), isBefore);
    else
        next = std::ranges::partition_point(all, isBefore);
    if (next == all.end()) return all.back().Y;
    lastCorner_ = static_cast<int>(next - all.begin());
    // At a vertical step the earlier value counts: with (0, 0), (5, 0.2), (5, 0.8), time 5 finds
    // index 1 and gives 0.2.
    return next == all.begin() ? next->Y : valueOnLine(next[-1], *next, time);
}

double EnvelopeCurve::LineValueBetweenPoint(int first, int second, double time) const {
    if (points_.empty()) return 0;
    const auto [left, right] = std::minmax(first, second);
    if (left < 0) return points_.front().Y;
    if (right >= GetCountNew()) return points_.back().Y;
    return valueOnLine(GetValue(left), GetValue(right), time);
}

int EnvelopeCurve::FindIndex(double time) const {
    return static_cast<int>(std::ranges::lower_bound(points_, time, {}, &TDorvPoint::X) - points_.begin());
}

void EnvelopeCurve::StartReadEnv() {
    isReading_ = true;
    lastCorner_ = 0;
}

void EnvelopeCurve::follow(double length, bool isRightEdge) {
    // The side was chosen by BeginExternChange, so isRightEdge is ignored here.
    if (edge_ >= 0) return trim(length);
    constexpr double sameTime = 0.0001;
    // length_ stays as it is, so that many tiny changes add up until they count.
    if (std::abs(length - length_) <= sameTime) return;
    if (length_ <= 0) {  // so far the selection had no times
        length_ = length;
        if (!points_.empty()) movePoint(GetCountNew() - 1, {length, points_.back().Y});
        return;
    }
    KeepDeleted keepDeleted;
    BeginExternChange(isRightEdge);
    trim(length);
    EndExternChange();
}

void EnvelopeCurve::BeginExternChange(bool isRightEdge) {
    KeepDeleted keepDeleted;
    EndExternChange();
    if (GetCountNew() < 2) return;
    isRightEdge_ = isRightEdge;
    oldFirst_ = points_.front();
    oldLast_ = points_.back();
    if (isStraight()) {
        edge_ = isRightEdge ? GetCountNew() - 1 : 0;
        return;
    }
    // A copy of the end point becomes the edge, on the inner side of the original. With four
    // points and the right edge it gets index 3, and the original moves to 4.
    const int place = isRightEdge ? GetCountNew() - 1 : 1;
    insert(place, isRightEdge ? oldLast_ : oldFirst_);
    edge_ = place;
    changed();
    pointAdded(place);
}

void EnvelopeCurve::trim(double length) {
    // Times count from the selection's start, so trimming the left edge moves all points. From
    // length 100 to 80 the shift is 20: time 50 becomes 30, and time 10 becomes -10, beyond the
    // edge. Going back to 100 undoes this.
    const double shift = isRightEdge_ ? 0 : length_ - length;
    const double time = isRightEdge_ ? length : 0;
    length_ = length;
    if (!exists(edge_)) return;
    TDorvPoint edge{time, GetValueY(edge_)};
    // Without an edge, shownPoints answers all points, so the value below comes from the whole old
    // curve, including what lies beyond the edge.
    if (!isStraight()) erase(edge_);
    for (TDorvPoint& point : points_) point.X -= shift;
    if (isStraight()) {
        oldFirst_.X -= shift;
        oldLast_.X -= shift;
        const auto [least, most] = std::minmax(minY_, maxY_);
        // The end point itself is moved, so the old line has to come from oldFirst_ and oldLast_.
        // A ramp from 0 to 1 over 100 gets 0.5 at length 50, and at 150 the 1.5 is cut to 1. MinY
        // may exceed MaxY, hence minmax for clamp.
        if (type_ == etRamp) edge.Y = std::clamp(valueOnLine(oldFirst_, oldLast_, time), least, most);
        points_[static_cast<std::size_t>(edge_)] = edge;
    } else {
        // At a vertical step the value of the side that stays.
        const auto place = isRightEdge_ ? std::ranges::lower_bound(points_, time, {}, &TDorvPoint::X)
                                        : std::ranges::upper_bound(points_, time, {}, &TDorvPoint::X);
        samples_.clear();
        // GetEnvelopeValue answers the earlier value of a step, which is right for a right edge. A
        // left edge keeps what comes after, so it takes the last point at that time.
        const bool isAtStep = !isRightEdge_ && type_ == etPolyline && place != points_.begin() && place[-1].X == time;
        edge.Y = isAtStep ? place[-1].Y : GetEnvelopeValue(time);
        const int index = static_cast<int>(place - points_.begin());
        insert(index, edge);
        edge_ = index;
    }
    changed();
}

void EnvelopeCurve::EndExternChange() {
    if (edge_ < 0) return;
    KeepDeleted keepDeleted;
    // Handlers of DeletePoint may remove the edge, so edge_ is checked each time. On the left,
    // erase lowers edge_ with each deletion until it is 0.
    if (!isStraight()) {
        if (isRightEdge_)
            for (int index = GetCountNew() - 1; edge_ >= 0 && index > edge_; --index) DeletePoint(index);
        else
            for (int index = edge_ - 1; edge_ >= 0 && index >= 0; --index) DeletePoint(index);
    }
    // Reset before anyone is told, so that the curve shows all its points again.
    const int edge = std::exchange(edge_, -1);
    changed();
    if (exists(edge)) pointChanged(edge);
}

// Hides the points beyond the edge during a trim; they stay in points_ in case the edge comes
// back.
std::span<const TDorvPoint> EnvelopeCurve::shownPoints() const {
    const std::span<const TDorvPoint> all = points_;
    if (edge_ < 0) return all;
    const auto edge = static_cast<std::size_t>(edge_);
    return isRightEdge_ ? all.first(edge + 1) : all.subspan(edge);
}

std::span<const TDorvPoint> EnvelopeCurve::corners() const {
    const std::span<const TDorvPoint> points = shownPoints();
    // Fewer than three points have no corner to round. The answered span points into points_ or
    // samples_ and is invalid after the next change.
    if (type_ != etSmoothed || points.size() < 3) return points;
    if (samples_.empty()) samples_ = roundedCorners(points);
    return samples_;
}

void EnvelopeCurve::insert(int index, const TDorvPoint& point) {
    points_.insert(points_.begin() + index, point);
    // A point inserted at the edge's own index pushes the edge back too; -1 stays -1, as indices
    // begin at 0.
    if (edge_ >= index) ++edge_;
}

void EnvelopeCurve::erase(int index) {
    points_.erase(points_.begin() + index);
    if (edge_ == index)
        edge_ = -1;
    else if (edge_ > index)
        --edge_;
}

void EnvelopeCurve::changed() {
    // Must come first, since the subclass may ask for corners again as soon as it is told.
    samples_.clear();
    curveChanged();
}

}  // namespace folioport::mediacontrols
