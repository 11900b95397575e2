/*
 * Runs a timeline ruler: it holds the view, the selected position and the markers, turns mouse
 * input into changes of them and reports these through handlers. A left press chooses a gesture,
 * moves steer it through drag(), and release() and endGesture() settle it and report the outcome.
 * The view changes through changeView() or changeRange(). Painting goes into a buffered picture,
 * which stands still between BeginUpdate() and EndUpdate() unless playback runs. A handler may
 * delete the ruler, so code that goes on after one tests a QPointer guard first.
 */
#include "app/mediacontrols/timeline/ruler/TDorvScaleSlider3.h"

#include <QHelpEvent>
#include <QMouseEvent>
#include <QPaintEvent>
#include <QPainterPath>
#include <QToolTip>
#include <cmath>

#include "app/controls/DevicePixels.h"
#include "app/mediacontrols/timeline/items/callHandler.h"
#include "app/mediacontrols/timeline/ruler/ScalePainter.h"
#include "app/mediacontrols/timeline/skin/timelineSkin.h"

namespace folioport::mediacontrols {

namespace {

constexpr double sameView = 0.0001;

/// Whether a setter has nothing to do.
bool isSamePosition(double present, double value) {
    // Positions count as the same when they round up to the same whole number: 10.2 and 10.9 both
    // give 11, so that step is dropped, while 10 to 10.2 is a change. NaN and infinity count as
    // the same too, which keeps them out of the setters.
    return !std::isfinite(value) || std::ceil(present) == std::ceil(value);
}

}  // namespace

TDorvScaleSlider3::TDorvScaleSlider3(QWidget* parent) : QWidget(parent) {
    // Without tracking, moves would arrive only while a button is down, and hover() could not set
    // the cursor shape.
    setMouseTracking(true);
    // Qt then leaves out clearing the background, so paintEvent() has to cover the whole area
    // itself.
    setAttribute(Qt::WA_OpaquePaintEvent);
    SetTabStop(true);
    markers_.SetOnChange([this](TDorvMarker3* marker) { ChangeMarkerEvent(marker); });
    scrollTimer_.setInterval(150);
    connect(&scrollTimer_, &QTimer::timeout, this, [this] { scrollOn(); });
}

// The view and the range.

void TDorvScaleSlider3::changeView(const std::function<void()>& change) {
    // The old view is copied first because the change may be clamped to nothing, and then no
    // handler must run. OnChangeArea gets true when the span changed, as in a zoom, and false for
    // a mere scroll.
    const ScaleView old = view_;
    change();
    if (view_.start() == old.start() && view_.end() == old.end()) return;
    update();
    const QPointer guard(this);
    callHandler(OnChangeArea, std::abs(view_.span() - old.span()) > sameView);
    if (guard) callHandler(OnViewRangeChange, sender());
}

void TDorvScaleSlider3::SetViewRange(double start, double end) {
    if (std::isfinite(start) && std::isfinite(end)) changeView([&] { view_.setView(start, end); });
}

void TDorvScaleSlider3::SetStartView(double position) {
    if (!isSamePosition(StartView(), position)) SetViewRange(position, EndView());
}

void TDorvScaleSlider3::SetEndView(double position) {
    if (!isSamePosition(EndView(), position)) SetViewRange(StartView(), position);
}

void TDorvScaleSlider3::Scrolling(double delta) {
    // Scrolls by whole units, so a delta of 0.9 moves nothing.
    if (std::isfinite(delta)) changeView([&] { view_.scroll(std::trunc(delta)); });
}

void TDorvScaleSlider3::Zoomed(int kind) {
    // Kind 0 halves the view around the selection: a span of 1000 gives a quarter of 250 and a
    // view 500 wide. Below a span of 4 the quarter is 0, and one unit from the selection is shown.
    // Kind 1 adds half a span, at least one unit, on both sides, and kind 2 shows the whole range.
    // setView() cuts what lies outside the range.
    const double half = std::max(std::trunc(view_.span() / 2), 1.0), quarter = std::trunc(view_.span() / 4);
    if (kind == 0 && quarter != 0)
        SetViewRange(selectPos_ - quarter, selectPos_ + quarter);
    else if (kind == 0)
        SetViewRange(selectPos_, selectPos_ + 1);
    else if (kind == 1)
        SetViewRange(StartView() - half, EndView() + half);
    else if (kind == 2)
        SetViewRange(MinPos(), MaxPos());
}

void TDorvScaleSlider3::SetMinPos(double position) {
    // For NaN std::max returns its first argument, so isSamePosition() still sees the NaN and
    // drops it.
    position = std::max(position, 0.0);
    if (!isSamePosition(MinPos(), position)) changeRange(position, MaxPos());
}

void TDorvScaleSlider3::SetMaxPos(double position) {
    position = std::max(position, 0.0);
    if (!isSamePosition(MaxPos(), position)) changeRange(MinPos(), position);
}

// Reports true even if the view stayed as it was, since the range itself is different.
void TDorvScaleSlider3::changeRange(double min, double max) {
    view_.setRange(min, max);
    update();
    const QPointer guard(this);
    callHandler(OnChangeArea, true);
    if (guard) callHandler(OnViewRangeChange, sender());
}

// Positions.

void TDorvScaleSlider3::SetSelectPos(double position) {
    // A position outside the range is refused, not clamped. The limits come next, where a negative
    // one means no limit; the lower is applied last and wins if the two contradict. Snapping
    // happens only in a gesture, and since it may lead back to the present position, the test for
    // sameness is repeated.
    if (isSamePosition(selectPos_, position) || position < MinPos() || position > MaxPos()) return;
    if (maxCursorPos_ >= 0) position = std::min(position, maxCursorPos_);
    if (minCursorPos_ >= 0) position = std::max(position, minCursorPos_);
    if (gesture_ == Gesture::thumb || gesture_ == Gesture::release) position = Parent->snap(position);
    if (isSamePosition(selectPos_, position)) return;
    if (gesture_ == Gesture::thumb) {
        const QPointer guard(this);
        bool accept = true;
        // Asked only while the thumb is dragged. The handler can refuse through accept, and the
        // position is tested again because the handler may have changed it.
        callHandler(OnPosChanging, this, position, accept);
        if (!guard || !accept || !std::isfinite(position)) return;
    }
    // Marks the strip at the old place before the value changes and the one at the new place after
    // it, so that both are repainted.
    updateCursor(selectPos_);
    selectPos_ = position;
    updateCursor(selectPos_);
    // endGesture() turns this into a single OnPosChange, however many steps the drag had. press()
    // clears it, so changes made from outside before the press are not reported.
    hasNewPosition_ = true;
    callHandler(OnChangeFullLine, true);
}

void TDorvScaleSlider3::changeLimit(double& limit, double position, bool isBeyond) {
    if (isSamePosition(limit, position)) return;
    // Stored before the selection moves, because SetSelectPos() reads the limits. `limit` refers
    // to a member, hence the guard before anything more is touched. A limit of 0 or less is stored
    // without moving the selection.
    limit = position;
    const QPointer guard(this);
    if (position > 0 && isBeyond) SetSelectPos(position);
    if (guard) callHandler(OnChangeArea, true);
    if (guard) update();
}

void TDorvScaleSlider3::SetMinCursorPos(double position) {
    changeLimit(minCursorPos_, position, selectPos_ < position);
}

void TDorvScaleSlider3::SetMaxCursorPos(double position) {
    changeLimit(maxCursorPos_, position, selectPos_ > position);
}

void TDorvScaleSlider3::SetCriticalPos(double position) {
    if (!isSamePosition(criticalPos_, position)) set(criticalPos_, position);
}

void TDorvScaleSlider3::SetSmallAreaSize(double position) {
    // A small area that ends beyond the critical position is refused; -1 on either side skips this
    // test.
    if (position != -1 && criticalPos_ != -1 && position > criticalPos_) return;
    if (!isSamePosition(smallAreaSize_, position)) set(smallAreaSize_, position);
}

void TDorvScaleSlider3::SetBigAreaSize(double position) {
    if (!isSamePosition(bigAreaSize_, position)) set(bigAreaSize_, position);
}

int TDorvScaleSlider3::PosToPixel(double position, bool Clip) const {
    // NaN is caught here because ScaleView cannot turn it into an int. With a view of 0 to 9000
    // and a width of 900, position 4500 gives pixel 450. Clipping allows the width itself, one
    // past the last pixel.
    const int x = std::isnan(position) ? 0 : view_.toPixel(position, width());
    return Clip ? std::clamp(x, 0, width()) : x;
}

double TDorvScaleSlider3::PixelToPos(int x, bool Clip) const {
    const double position = view_.toPosition(x, width());
    // Not std::clamp, which requires ordered bounds: the minimum may lie above the maximum, and
    // then the minimum wins.
    return Clip ? std::max(std::min(position, MaxPos()), MinPos()) : position;
}

// Playback and updates.

void TDorvScaleSlider3::BeginMoveCursor() {
    const QPointer guard(this);
    // An unfinished drag is closed and reported before playback starts, as mouse moves no longer
    // drag while isPlaying_ is set.
    endGesture();
    if (!guard) return;
    isPlaying_ = true;
    unsetCursor();
    update();
    Parent->beginPlayback();
}

void TDorvScaleSlider3::EndMoveCursor() {
    isPlaying_ = false;
    update();
    Parent->endPlayback();
}

void TDorvScaleSlider3::DrawMoveCursor(double position) {
    if (!std::isfinite(position)) return;
    const QPointer guard(this);
    if (position > EndView()) {
        // Turns one page on, but not past the end of the range. With a range to 9000, a view of 0
        // to 1000 becomes 1000 to 2000, and 7500 to 8500 becomes 8000 to 9000.
        const double span = view_.span(), start = std::min(EndView(), MaxPos() - span);
        SetViewRange(start, start + span);
        if (!guard) return;
    }
    updateCursor(moveCursorPos_);
    moveCursorPos_ = position;
    updateCursor(moveCursorPos_);
    Parent->showPlayback();
}

void TDorvScaleSlider3::updateCursor(double position) {
    // One spare pixel on either side covers rounding: a thumb 8 wide gives a half width of 5 and a
    // strip of 11 pixels.
    const int halfWidth = GetThumbWidth() / 2 + 1;
    update(PosToPixel(position, false) - halfWidth, 0, 2 * halfWidth + 1, height());
}

void TDorvScaleSlider3::BeginUpdate() {
    ++updateCount_;
    Parent->beginLinesUpdate();
}

void TDorvScaleSlider3::EndUpdate() {
    // An end without a beginning is ignored, which also keeps the calls to Parent in pairs.
    // Updates may be nested, and the ruler is repainted when the outermost one ends.
    if (updateCount_ == 0) return;
    if (--updateCount_ == 0) update();
    Parent->endLinesUpdate();
}

// Look.

const TDorvScaleSliderSkinData3* TDorvScaleSlider3::skinEntry() const {
    return findEntry<TDorvScaleSliderSkinData3>(skin_, QStringLiteral("DorvScaleSlider3"));
}

int TDorvScaleSlider3::GetThumbWidth() const {
    const auto* entry = skinEntry();
    return entry ? entry->CursorRect.width() : 8;
}

int TDorvScaleSlider3::CalcMinHeight() {
    constexpr int ticks = 6, margin = 2;
    // A font height of 15 gives 23 and is raised to 24; a height of 20 gives 28.
    minHeight_ = std::max(24, ticks + fontMetrics().height() + margin);
    updateGeometry();
    return minHeight_;
}

void TDorvScaleSlider3::SetStyle(TDorvBorderStyle style) {
    if (style == style_) return;
    style_ = style;
    showBorder();
    update();
}

void TDorvScaleSlider3::showBorder() {
    if (style_ != sFlatRoundRect) {
        clearMask();
        return;
    }
    QPainterPath border;
    border.addRoundedRect(rect(), 2.5, 2.5);
    // The mask is cut from the present size, so resizeEvent() has to build it anew.
    setMask(QRegion(border.toFillPolygon().toPolygon()));
}

void TDorvScaleSlider3::SetCursorStyle(int dash) {
    if (dash == cursorStyle_) return;
    cursorStyle_ = dash;
    update();
    Parent->cursorLookChanged();
}

void TDorvScaleSlider3::SetSkinData(controls::Skin* skin) {
    skin_ = skin;
    skinSubscription_ = skin ? skin->subscribe(*this) : Subscription();
    if (skin) addTimelineEntries(*skin);
    ChangeSkinData();
}

void TDorvScaleSlider3::paintEvent(QPaintEvent* event) {
    const qreal ratio = devicePixelRatioF();
    // The picture is measured in device pixels and rounded up: a width of 101 at a ratio of 1.5
    // needs 152.
    const QSize size(static_cast<int>(std::ceil(width() * ratio)), static_cast<int>(std::ceil(height() * ratio)));
    if (size.isEmpty()) return;
    // During an update the last picture is shown again, so half-finished changes stay unseen.
    // Playback is exempt, as its cursor has to keep moving.
    const bool isFrozen = updateCount_ > 0 && !isPlaying_ && !picture_.isNull();
    if (!isFrozen) {
        QRect part = event->rect().adjusted(-1, -1, 1, 1);
        if (picture_.size() != size || picture_.devicePixelRatio() != ratio) {
            picture_ = QImage(size, QImage::Format_RGB32);
            picture_.setDevicePixelRatio(ratio);
            // A new QImage has undefined contents, so the whole ruler is drawn and not just the
            // exposed part.
            part = rect();
        }
        QPainter painter(&picture_);
        painter.setClipRect(part);
        ScalePainter(*this, skin_, painter, part).DrawControl();
    }

    QPainter painter(this);
    // A frozen picture may date from another size and leave part of the ruler uncovered, so the
    // ground is drawn first.
    if (picture_.size() != size) ScalePainter(*this, skin_, painter, rect()).DrawScale();
    const controls::DevicePixels device(painter);
    // Target and source have the same size, so the picture is not stretched, not even one from a
    // former size.
    painter.drawImage(QRectF(device.map(QRectF(rect())).topLeft(), picture_.size()), picture_,
                      QRectF({0, 0}, picture_.size()));
}

void TDorvScaleSlider3::resizeEvent(QResizeEvent*) {
    showBorder();
    // The view is unchanged, but the scale of pixels to positions is not, so this counts as a
    // change of span.
    callHandler(OnChangeArea, true);
}

void TDorvScaleSlider3::changeEvent(QEvent* event) {
    QWidget::changeEvent(event);
    if (event->type() == QEvent::EnabledChange) {
        const QPointer guard(this);
        // A disabled widget gets no mouse release, so the gesture would otherwise stay open.
        endGesture();
        if (guard) Parent->cursorLookChanged();
    } else if (event->type() == QEvent::FontChange) {
        CalcMinHeight();
        Parent->headChanged();
    }
}

// Markers.

void TDorvScaleSlider3::ChangeMarkerEvent(TDorvMarker3* marker) {
    // The grabbed marker may have just been removed, so it is looked up before anything reads it.
    // If it is gone, the drag ends without OnMarkerPosChange.
    if (grabbedMarker_ && markers_.IndexOf(grabbedMarker_) < 0) {
        grabbedMarker_ = nullptr;
        hasMovedMarker_ = false;
        gesture_ = Gesture::none;
        unsetCursor();
    }
    update();
    if (!marker || marker->FullDraw()) callHandler(OnChangeFullLine, true);
}

// The thumb comes before the markers, and among overlapping markers the lowest index wins.
// `marker` may be null; it gets -1 unless a marker is hit, even if one lies under the thumb.
TDorvScaleSlider3::Hit TDorvScaleSlider3::HitTest(int x, int y, int* marker) const {
    if (marker) *marker = -1;
    const auto* entry = skinEntry();
    // What is drawn in a size around a place.
    auto isHit = [&](double position, QSize size, int centreY) {
        // A width of 8 around pixel 100 covers pixels 96 to 103.
        const int left = PosToPixel(position, false) - size.width() / 2;
        return QRect(QPoint(left, centreY - size.height() / 2), size).contains(x, y);
    };
    const QSize whole(GetThumbWidth(), height());
    const bool hasSmallThumb = entry && thumbType_ == ttTop;
    if (showsThumb_ && isHit(selectPos_, hasSmallThumb ? entry->SmallCursorRect.size() : whole,
                             hasSmallThumb ? entry->YForSmallCursor : height() / 2))
        return hitThumb;
    for (int index = 0; index < markers_.Count(); ++index) {
        const TDorvMarker3& candidate = *markers_.GetMarker(index);
        if (!candidate.Visible() || !isHit(candidate.Value(), entry ? entry->MarkerRect.size() : whole,
                                           entry ? entry->YForMarker : height() / 2))
            continue;
        if (marker) *marker = index;
        return candidate.Fixed ? hitFixedMarker : hitMarker;
    }
    return hitNothing;
}

// The mouse.

void TDorvScaleSlider3::mousePressEvent(QMouseEvent* event) {
    const QPoint point = event->position().toPoint();
    // press() calls no handler, so the ruler is still there for the next line.
    if (event->button() == Qt::LeftButton) press(point);
    callHandler(OnMouseDown, sender(), event->button(), event->modifiers(), point.x(), point.y());
}

void TDorvScaleSlider3::press(QPoint point) {
    int marker = -1;
    const Hit hit = HitTest(point.x(), point.y(), &marker);
    grabbedMarker_ = markers_.GetMarker(marker);
    grabOffset_ = 0;
    pointerX_ = pressX_ = point.x();
    // zoom() takes the ratio of two pixel places, and a start of 0 would make it 0.
    zoomX_ = std::max(point.x(), 1);
    canZoom_ = ZoomByMouse && hit == hitNothing;
    hasNewPosition_ = false;
    gesture_ = hit == hitThumb         ? Gesture::thumb
               : hit == hitMarker      ? Gesture::marker
               : hit == hitFixedMarker ? Gesture::fixedMarker
                                       : Gesture::press;
    if (hit != hitThumb && hit != hitMarker) return;
    setCursor(Qt::ClosedHandCursor);
    // Keeps the grabbed point under the pointer: with the thumb at 100 and a press at 103, a move
    // to 110 puts the thumb at 107, not 110.
    grabOffset_ = point.x() - PosToPixel(hit == hitThumb ? selectPos_ : grabbedMarker_->Value(), false);
    if (hit != hitThumb) return;
    // A thumb held at the edge starts scrolling without a move.
    if (point.x() < GetThumbWidth())
        scrollTowards(-1);
    else if (point.x() > width() - GetThumbWidth())
        scrollTowards(1);
}

void TDorvScaleSlider3::mouseMoveEvent(QMouseEvent* event) {
    const QPoint point = event->position().toPoint();
    const QPointer guard(this);
    // The release went elsewhere.
    if (gesture_ != Gesture::none && !(event->buttons() & Qt::LeftButton)) endGesture();
    if (guard && !isPlaying_) drag(point);
    if (guard) callHandler(OnMouseMove, sender(), event->modifiers(), point.x(), point.y());
}

void TDorvScaleSlider3::drag(QPoint point) {
    // Stored before the gesture is looked at, because scrollOn() takes its speed from it between
    // moves.
    pointerX_ = point.x();
    switch (gesture_) {
        case Gesture::none: hover(point); break;
        case Gesture::fixedMarker:
            // Beside the marker it is a press like any other.
            if (HitTest(point.x(), point.y()) != hitFixedMarker) gesture_ = Gesture::press;
            break;
        case Gesture::thumb: dragThumb(point.x()); break;
        case Gesture::marker: dragMarker(point.x()); break;
        case Gesture::press:
        case Gesture::zoom:
            if (canZoom_) zoom(point.x());
            break;
        case Gesture::release: break;
    }
}

void TDorvScaleSlider3::hover(QPoint point) {
    const Hit hit = HitTest(point.x(), point.y());
    if (hit == hitNothing)
        unsetCursor();
    else
        setCursor(hit == hitFixedMarker ? Qt::PointingHandCursor : Qt::OpenHandCursor);
}

void TDorvScaleSlider3::dragThumb(int x) {
    const int direction = x < 0 ? -1 : x > width() ? 1 : 0;
    // Outside the ruler the timer moves the selection for as long as there is range left. After
    // that, or back inside, the thumb follows the pointer again.
    if (direction != 0 && canScroll(direction)) {
        scrollTowards(direction);
        return;
    }
    scrollTimer_.stop();
    SetSelectPos(PixelToPos(x - grabOffset_, true));
}

void TDorvScaleSlider3::dragMarker(int x) {
    double value = PixelToPos(x - grabOffset_, true);
    const QPointer guard(this);
    callHandler(OnMarkerPosChanging, sender(), markers_.IndexOf(grabbedMarker_), value);
    // The handler may have removed the marker, in which case ChangeMarkerEvent() has cleared
    // grabbedMarker_.
    if (!guard || !grabbedMarker_) return;
    // Set before SetValue(), so that ChangeMarkerEvent() can still clear it if the marker goes
    // away meanwhile.
    hasMovedMarker_ = true;
    grabbedMarker_->SetValue(value);
}

void TDorvScaleSlider3::zoom(int x) {
    // A press becomes a zoom only after more than 5 pixels, so a slightly shaky click still
    // selects a position.
    if (x <= 0 || (gesture_ == Gesture::press && std::abs(x - zoomX_) <= 5)) return;
    gesture_ = Gesture::zoom;
    setCursor(Qt::SizeHorCursor);
    // Moving right zooms in around the selection: from pixel 100 to 200 the factor is 0.5, and
    // with the selection at 500 a view of 0 to 1000 becomes 250 to 750. zoomX_ then moves along,
    // so the next move is measured from here.
    const double factor = static_cast<double>(zoomX_) / x;
    zoomX_ = x;
    double start = selectPos_ - (selectPos_ - StartView()) * factor;
    double end = selectPos_ + (EndView() - selectPos_) * factor;
    if (end - start < 1) return;
    // What is cut at one end of the range is added at the other.
    if (start < MinPos()) {
        end += MinPos() - start;
        start = MinPos();
    } else if (end > MaxPos()) {
        start -= end - MaxPos();
        end = MaxPos();
    }
    SetViewRange(start, end);
}

void TDorvScaleSlider3::mouseReleaseEvent(QMouseEvent* event) {
    const QPoint point = event->position().toPoint();
    const QPointer guard(this);
    // Determined before release(), which resets the gesture.
    const bool isClick = event->button() == Qt::LeftButton && gesture_ != Gesture::none && rect().contains(point);
    if (event->button() == Qt::LeftButton && gesture_ != Gesture::none) release(point.x());
    if (guard) callHandler(OnMouseUp, sender(), event->button(), event->modifiers(), point.x(), point.y());
    if (guard && isClick) callHandler(OnClick, sender());
}

void TDorvScaleSlider3::release(int x) {
    const QPointer guard(this);
    // In this state SetSelectPos() still snaps but no longer asks OnPosChanging, and drag()
    // ignores moves.
    const Gesture gesture = std::exchange(gesture_, Gesture::release);
    if (gesture == Gesture::fixedMarker)
        SetSelectPos(grabbedMarker_->Value());
    else if (gesture == Gesture::press || (gesture == Gesture::thumb && x != pressX_ && !scrollTimer_.isActive()))
        SetSelectPos(PixelToPos(x - grabOffset_, true));
    if (guard) endGesture();
}

void TDorvScaleSlider3::endGesture() {
    if (gesture_ == Gesture::none) return;
    // The state is taken and cleared before a handler runs. If a handler hides or disables the
    // ruler, the nested call returns at once and nothing is reported twice.
    gesture_ = Gesture::none;
    scrollTimer_.stop();
    unsetCursor();
    const QPointer guard(this);
    const int marker = markers_.IndexOf(std::exchange(grabbedMarker_, nullptr));
    const bool hasNewPosition = std::exchange(hasNewPosition_, false);
    if (std::exchange(hasMovedMarker_, false)) callHandler(OnMarkerPosChange, sender(), marker);
    if (guard && hasNewPosition) callHandler(OnPosChange, sender());
}

void TDorvScaleSlider3::mouseDoubleClickEvent(QMouseEvent* event) {
    // The base class would treat this as another press. Without that no gesture starts, so the
    // release that follows brings no second OnClick.
    if (event->button() == Qt::LeftButton) callHandler(OnDblClick, sender());
}

bool TDorvScaleSlider3::canScroll(int direction) const {
    return (direction < 0 ? StartView() - MinPos() : MaxPos() - EndView()) > sameView;
}

void TDorvScaleSlider3::scrollTowards(int direction) {
    if (!canScroll(direction)) return;
    scrollDirection_ = direction;
    // Restarting a running timer would put off its next tick, and steady mouse moves could hold up
    // the scrolling.
    if (!scrollTimer_.isActive()) scrollTimer_.start();
}

// The further out the pointer is, the faster.
void TDorvScaleSlider3::scrollOn() {
    const int distance = scrollDirection_ < 0 ? -pointerX_ : pointerX_ - width();
    // With a span of 1000 the basic step is 40; a pointer 30 pixels outside makes it 400. Inside,
    // or less than 6 pixels out, it stays 40.
    const double step = std::max(std::trunc(view_.span() * 0.04), 1.0) * std::max(distance / 3, 1);
    const QPointer guard(this);
    // Holds the picture still, so that the scrolled view and the moved thumb appear together.
    BeginUpdate();
    Scrolling(scrollDirection_ * step);
    if (guard) SetSelectPos(scrollDirection_ < 0 ? StartView() : EndView());
    if (!guard) return;
    EndUpdate();
    if (!canScroll(scrollDirection_)) scrollTimer_.stop();
}

void TDorvScaleSlider3::hideEvent(QHideEvent*) { endGesture(); }

bool TDorvScaleSlider3::event(QEvent* event) {
    if (event->type() == QEvent::ToolTip && markers_.ShowHints) {
        auto* help = static_cast<QHelpEvent*>(event);
        int index = -1;
        HitTest(help->x(), help->y(), &index);
        const TDorvMarker3* marker = markers_.GetMarker(index);
        if (marker && !marker->Hint.isEmpty()) {
            const int x = PosToPixel(marker->Value(), false);
            // The hint holds within 9 pixels around the marker and goes away when the pointer
            // leaves them.
            QToolTip::showText(help->globalPos(), marker->Hint, this, {x - 4, 0, 9, height()});
            return true;
        }
    }
    return QWidget::event(event);
}

void TDorvScaleSlider3::enterEvent(QEnterEvent*) { callHandler(OnMouseEnter, sender()); }

void TDorvScaleSlider3::leaveEvent(QEvent*) { callHandler(OnMouseLeave, sender()); }

void TDorvScaleSlider3::focusInEvent(QFocusEvent*) { callHandler(OnEnter, sender()); }

void TDorvScaleSlider3::focusOutEvent(QFocusEvent*) { callHandler(OnExit, sender()); }

}  // namespace folioport::mediacontrols
