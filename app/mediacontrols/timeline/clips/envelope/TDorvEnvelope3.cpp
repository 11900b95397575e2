/*
 * Draws a curve over its selection and turns mouse gestures into changes of its points. Values
 * become pixels through Rect and the conversion methods, times through the selection's
 * envelopeScale. HitTest finds what is under the pointer; SetPointValueByCoordinate then drags a
 * point, or StartMoveLine and MoveLine drag a segment. These note the affected indices in
 * changed_, and SendMouseEvent reports them once at the end of the gesture. After detach there is
 * no selection, so methods that need one check for it first.
 */
#include "app/mediacontrols/timeline/clips/envelope/TDorvEnvelope3.h"

#include <QGuiApplication>
#include <QPalette>
#include <algorithm>
#include <cmath>

#include "app/mediacontrols/timeline/clips/selection/TDorvSelection3.h"
#include "app/mediacontrols/timeline/items/plainColors.h"
#include "app/mediacontrols/timeline/skin/TDorvEnvelopeSkinData.h"
#include "app/mediacontrols/timeline/skin/timelineSkin.h"

namespace folioport::mediacontrols {

namespace {

// How far the pointer may be from a thin line or a small point.
constexpr int leastReach = 3;
// How far a point may be dragged out of the area before it is deleted.
constexpr int stickiness = 10;

struct EnvelopeColors {
    QColor line, point;
};

// Disabled goes before selected. Without a skin entry the line and its points share one colour.
EnvelopeColors envelopeColors(const TDorvEnvelopeSkinData* skin, bool isEnabled, bool isSelected) {
    if (skin) {
        if (!isEnabled) return {skin->DisabledLineColor, skin->DisabledPointColor};
        if (isSelected) return {skin->SelectedLineColor, skin->SelectedPointColor};
        return {skin->LineColor, skin->PointColor};
    }
    const QColor color = !isEnabled   ? QGuiApplication::palette().color(QPalette::Disabled, QPalette::ButtonText)
                         : isSelected ? plainRed
                                      : plainGreen;
    return {color, color};
}

}  // namespace

// The curve starts without points. The length is read just once here; later lengths have to come
// through follow.
TDorvEnvelope3::TDorvEnvelope3(TDorvTLEnvelopeType type, TDorvSelection3& selection)
    : EnvelopeCurve(type, selection.length()), selection_(&selection) {}

// Serves all three point events, chosen by a pointer to member. The call comes last and nothing of
// the envelope is touched after it, since the handler may delete it.
void TDorvEnvelope3::tell(TimelineEvents::EnvelopePointEvent TimelineEvents::*event, int index) {
    if (!selection_ || selection_->IsDeleted || !selection_->Param) return;
    const TDorvTimeLineParam3& param = *selection_->Param;
    callHandler(param.Events->*event, param.Sender, selection_->Line(), selection_, this, index);
}

void TDorvEnvelope3::redraw() {
    if (selection_) selection_->RedrawMe();
}

QRect TDorvEnvelope3::Rect() const {
    if (!selection_) return {};
    QRect area = selection_->envelopeRect(*this);
    // Added up by hand because QRect::bottom() is one less than y plus height.
    const int end = area.y() + area.height();
    auto border = [&](int distance) {
        return end - (isInPixels_ ? distance : static_cast<int>(std::lround(distance * area.height() / 100.0)));
    };
    // Borders count upwards from the bottom, screen pixels downwards. In an area from 0 to 200, a
    // top of 100 gives y = 100 in pixels, but y = 0 in percent.
    const int top = border(top_), bottom = border(bottom_);
    return {area.x(), top, area.width(), bottom - top};
}

void TDorvEnvelope3::SetBounds(bool isInPixels, int top, int bottom) {
    if (isInPixels == isInPixels_ && top == top_ && bottom == bottom_) return;
    isInPixels_ = isInPixels;
    // Keeps the top from falling below the bottom: a top of 10 with a bottom of 30 becomes 31.
    // Equal borders are let through and make an empty area.
    top_ = top < bottom ? bottom + 1 : top;
    bottom_ = bottom;
    redraw();
}

// Larger values lie higher, so the length is subtracted from the bottom: with a range of 0 to 1
// and an area from 0 to 100, 0.25 lands at 75.
double TDorvEnvelope3::EnvelopeToPoint(double value) const {
    const QRect area = Rect();
    return area.y() + area.height() - EnvelopeLenToPointLen(value - MinY());
}

double TDorvEnvelope3::PointToEnvelope(double y) const {
    const QRect area = Rect();
    return MinY() + PointLenToEnvelopeLen(area.y() + area.height() - y);
}

double TDorvEnvelope3::EnvelopeLenToPointLen(double length) const {
    const double range = MaxY() - MinY();
    // Tests for zero and not for a positive range, as MinY may be above MaxY; the curve is then
    // drawn with its smaller values on top.
    return range != 0 ? length * Rect().height() / range : 0;
}

double TDorvEnvelope3::PointLenToEnvelopeLen(double pixels) const {
    const int height = Rect().height();
    return height > 0 ? pixels * (MaxY() - MinY()) / height : 0;
}

void TDorvEnvelope3::SetVisible(bool isVisible) {
    if (isVisible == isVisible_) return;
    isVisible_ = isVisible;
    redraw();
}

void TDorvEnvelope3::SetEnabled(bool isEnabled) {
    if (isEnabled == isEnabled_) return;
    isEnabled_ = isEnabled;
    redraw();
}

void TDorvEnvelope3::SetSelected(bool isSelected) {
    if (isSelected == isSelected_) return;
    isSelected_ = isSelected;
    redraw();
}

void TDorvEnvelope3::SetLineWidth(int width) {
    if (width <= 0 || width == lineWidth_) return;
    lineWidth_ = width;
    redraw();
}

void TDorvEnvelope3::SetPointRadius(int radius) {
    if (radius <= 0 || radius == pointRadius_) return;
    pointRadius_ = radius;
    redraw();
}

void TDorvEnvelope3::SetSkinName(const QString& name) {
    if (name == skinName_) return;
    skinName_ = name;
    redraw();
}

void TDorvEnvelope3::Draw(QPainter& painter) const {
    const std::span<const TDorvPoint> curve = corners();
    if (!isVisible_ || !selection_ || curve.size() < 2) return;
    const auto [lineColor, pointColor] =
        envelopeColors(findEntry<TDorvEnvelopeSkinData>(selection_->Param->SkinData, skinName_),
                       isEnabled_ && selection_->Enabled(), isSelected_);
    const EnvelopeScale scale = selection_->envelopeScale();
    // The pixel of value 0 and the pixels per unit of value, worked out once so that toScreen
    // needn't ask for Rect at each corner.
    const double bottom = EnvelopeToPoint(0), height = EnvelopeLenToPointLen(1);
    const qreal ratio = painter.device()->devicePixelRatioF();
    auto toScreen = [&](const TDorvPoint& point) {
        double y = bottom - point.Y * height;
        // Level lines are sharp when their edges lie between two pixels.
        const double half = lineWidth_ / 2.0;
        // Rounds the upper edge of the line to a device pixel, then goes back to its middle: with
        // width 2 and ratio 1, 10.4 becomes 9.4, 9 and then 10. Rounding the samples of a smoothed
        // curve would turn it into small stairs.
        if (Type() != etSmoothed) y = std::round((y - half) * ratio) / ratio + half;
        return QPointF(scale.toPixel(point.X), y);
    };

    painter.save();
    painter.setClipRect(selection_->wholeRect(), Qt::IntersectClip);
    painter.setRenderHint(QPainter::Antialiasing);

    // Far pixels are cut before they are drawn.
    const int margin = lineWidth_ + pointRadius_;
    // The visible times, widened so that lines and points that are partly in view still show, and
    // limited to the ends of the curve. Width 2 and radius 3 begin 5 pixels to the left of the
    // view.
    const double start = std::max(scale.toTime(-margin), curve.front().X);
    const double end = std::min(scale.toTime(selection_->ViewRect().width() + margin), curve.back().X);
    if (start <= end) {
        QPolygonF line;
        // The values at both cuts are added to the corners between them. Without them a segment
        // that crosses the whole view with no corner inside it wouldn't be drawn.
        line.append(toScreen({start, GetEnvelopeValue(start)}));
        for (auto corner = std::ranges::lower_bound(curve, start, {}, &TDorvPoint::X);
             corner != curve.end() && corner->X <= end; ++corner)
            line.append(toScreen(*corner));
        line.append(toScreen({end, GetEnvelopeValue(end)}));
        painter.setPen(QPen(lineColor, lineWidth_, Qt::SolidLine, Qt::FlatCap, Qt::RoundJoin));
        painter.drawPolyline(line);
    }

    if (isSelected_) {
        painter.setPen(Qt::NoPen);
        painter.setBrush(pointColor);
        // Takes the points themselves, as the corners of a smoothed curve are samples. Its inner
        // points may therefore lie beside the line.
        const std::span<const TDorvPoint> points = shownPoints();
        for (auto point = std::ranges::lower_bound(points, start, {}, &TDorvPoint::X);
             point != points.end() && point->X <= end; ++point)
            painter.drawEllipse(toScreen(*point), pointRadius_, pointRadius_);
    }
    painter.restore();
}

// Checks the height alone; HitTest has already limited the points to those near enough sideways.
bool TDorvEnvelope3::hitsPoint(int index, int y) const {
    return std::abs(y - EnvelopeToPoint(GetValueY(index))) <= std::max(pointRadius_, leastReach);
}

// Pixels before the first point belong to the first segment, those after the last to the last one:
// with four points FindIndex gives 0 to 4, which becomes 1 to 3. The inner max keeps clamp's
// limits in order when there are fewer than two points.
int TDorvEnvelope3::segmentAt(int x) const {
    return selection_ ? std::clamp(FindIndex(selection_->envelopeScale().toTime(x)), 1, std::max(GetCountNew() - 1, 1))
                      : -1;
}

TDorvEnvelope3::Hit TDorvEnvelope3::HitTest(const QPoint& point) {
    if (!isVisible_ || !selection_ || GetCountNew() == 0) return onNothing;
    const int reach = std::max(pointRadius_, leastReach);
    const EnvelopeScale scale = selection_->envelopeScale();
    const double time = scale.toTime(point.x());
    // Points go before the line, and the earliest one within reach wins. A constant has no points
    // to grab, so just its line is tested.
    if (Type() != etConstant) {
        const double farthest = scale.toTime(point.x() + reach);
        for (int index = FindIndex(scale.toTime(point.x() - reach)); exists(index) && GetValueX(index) <= farthest;
             ++index) {
            if (hitsPoint(index, point.y())) {
                hitPoint_ = index;
                return onPoint;
            }
            if (Type() == etRamp) return onNothing;
            // GetEnvelopeValue knows one value per time, so the height of a step is tested here.
            // The braces make minmax answer copies; with two plain arguments it would answer
            // references to temporaries that are gone.
            if (index == 0 || GetValueX(index - 1) != GetValueX(index)) continue;
            // A vertical step.
            const auto [top, bottom] =
                std::minmax({EnvelopeToPoint(GetValueY(index - 1)), EnvelopeToPoint(GetValueY(index))});
            if (point.y() >= top - reach && point.y() <= bottom + reach) return onLine;
        }
    }
    // Measured straight up or down, not at a right angle to the line.
    const double distance = std::abs(point.y() - EnvelopeToPoint(GetEnvelopeValue(time)));
    return distance <= std::max(lineWidth_, leastReach) ? onLine : onNothing;
}

int TDorvEnvelope3::SetPointValueByCoordinate(int index, int x, int y) {
    if (!exists(index) || !selection_) return -1;
    const QRect area = Rect();
    const int right = area.x() + area.width(), bottom = area.y() + area.height();
    const double value = PointToEnvelope(std::clamp(y, area.y(), std::max(area.y(), bottom)));
    if (index > 0 && index < GetCountNew() - 1) {
        // Upwards, the limit counts from the top of the visible part if the area begins below
        // that: with the area at 40, y = -10 still keeps the point and -11 deletes it.
        if (y < std::min(0, area.y()) - stickiness || y > bottom + stickiness || x < area.x() - stickiness ||
            x > right + stickiness) {
            // Cleared before the deletion, so that SendMouseEvent doesn't report an index that now
            // belongs to another point.
            changed_[0] = changed_[1] = -1;
            DeletePoint(index);
            return -1;
        }
        const double before = GetValueX(index - 1), after = GetValueX(index + 1);
        // Keeps the point between its neighbours, so that it doesn't change places during the
        // drag. Between 10 and 20 it stops at 11 and 19; between 10 and 11 the gap shrinks to 0.5.
        const double gap = std::min(1.0, (after - before) / 2);
        double time = selection_->envelopeScale().toTime(x);
        if (time <= before) time = before + gap;
        if (time >= after) time = after - gap;
        SetValue(index, {time, value});
    } else {
        SetValueY(index, value);
    }
    if (changed_[0] < 0) changed_[0] = index;
    return index;
}

int TDorvEnvelope3::InternalAddPointByCoordinate(int x, int y) {
    if (!selection_) return -1;
    const QRect area = Rect();
    const int bottom = area.y() + area.height(), reach = std::max(lineWidth_, leastReach);
    if (y <= area.y() - reach || y >= bottom + reach || x < area.x() || x > area.x() + area.width()) return -1;
    KeepDeleted keepDeleted;
    const int index = AddPoint(selection_->envelopeScale().toTime(x),
                               PointToEnvelope(std::clamp(y, area.y(), std::max(area.y(), bottom))));
    if (index < 0) return -1;
    hitPoint_ = index;
    // The insertion may have shifted the indices noted by an earlier gesture, so they are dropped.
    // AddPoint sends no event itself, hence the call that follows, made when the state is
    // complete.
    changed_[0] = changed_[1] = segment_ = -1;
    pointAdded(index);
    return index;
}

int TDorvEnvelope3::AddPointByCoordinate(int x, int y) {
    const QPoint corner = Rect().topLeft();
    return InternalAddPointByCoordinate(x + corner.x(), y + corner.y());
}

void TDorvEnvelope3::StartMoveLine(int x, int y) {
    if (!selection_ || GetCountNew() < 2) return;
    segment_ = segmentAt(x);
    // MoveLine starts from these heights at each step, not from the current ones, so limits and
    // rounding don't add up and going back restores the segment.
    segmentY_[0] = EnvelopeToPoint(GetValueY(segment_ - 1));
    segmentY_[1] = EnvelopeToPoint(GetValueY(segment_));
    pressedY_ = y;
    changed_[0] = changed_[1] = -1;
}

void TDorvEnvelope3::MoveLine(int, int y) {
    if (segment_ < 1 || !exists(segment_)) return;
    const QRect area = Rect();
    const auto [upper, lower] = std::minmax(segmentY_[0], segmentY_[1]);
    // Both ends move by the same distance, which stops when one of them meets the border. In an
    // area from 0 to 100 with ends at 20 and 60, a drag by -50 becomes -20 and one by 50 becomes
    // 40.
    const double distance =
        std::max(std::min<double>(y - pressedY_, area.y() + area.height() - lower), area.y() - upper);
    // A click without movement changes and reports nothing. Once something has changed, distance 0
    // must be applied, to bring the segment back.
    if (distance == 0 && changed_[0] < 0) return;
    SetValueY(segment_ - 1, PointToEnvelope(segmentY_[0] + distance));
    SetValueY(segment_, PointToEnvelope(segmentY_[1] + distance));
    changed_[0] = segment_ - 1;
    changed_[1] = segment_;
}

void TDorvEnvelope3::SendMouseEvent() {
    KeepDeleted keepDeleted;
    // Both indices are taken out before the first handler runs, so a handler that calls this again
    // finds nothing to report. An unused place holds -1, which exists refuses.
    const int first = std::exchange(changed_[0], -1), second = std::exchange(changed_[1], -1);
    segment_ = -1;
    if (exists(first)) pointChanged(first);
    if (exists(second)) pointChanged(second);
}

}  // namespace folioport::mediacontrols
