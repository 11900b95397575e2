/*
 * Shows one page on a darker ground, with scrolling, zooming and turning. SetPage sets the size in
 * millimetres; layOut turns it into device pixels and scroll ranges, and pageStart derives the
 * page's corner from the bars at each use. Pictures come from the owner, who learns through
 * OnResize that another size is wanted; until then the present one is stretched. Wheel and keys
 * scroll first and ask for another page through OnTurn when there is nothing left to scroll. The
 * view doesn't know page numbers, so the owner has to limit the step.
 */
#include "app/frames/preview/PageView.h"

#include <QKeyEvent>
#include <QPainter>
#include <QScrollBar>
#include <QStyle>
#include <algorithm>
#include <cmath>

#include "app/controls/DevicePixels.h"
#include "app/controls/drawNineParts.h"
#include "app/documents/TDocumentInfo.h"
#include "app/frames/preview/zoomSteps.h"

namespace folioport::window {

namespace {

constexpr int fitPage = tagDcmPreview::fitPage;
constexpr int fitWidth = tagDcmPreview::fitWidth;
// Limits the two fit modes; a percentage is bounded by zoomSteps instead.
constexpr double largestScale = 4;
constexpr double mostPixels = 16'000'000;
constexpr int margin = 16;
constexpr int shadowWidth = 12;
constexpr int wheelNotch = 120;
// Far more than any document has, yet small enough to be added to a page index without overflowing
// an int.
constexpr int everyPage = 1 << 30;

/// A soft shadow around one pixel, to be drawn in nine parts.
QImage makeShadow(int width, QColor color) {
    QImage shadow(2 * width + 1, 2 * width + 1, QImage::Format_ARGB32_Premultiplied);
    for (int y = 0; y < shadow.height(); ++y) {
        for (int x = 0; x < shadow.width(); ++x) {
            const double distance = std::min(1.0, std::hypot(x - width, y - width) / width);
            // The opacity falls with the square: 0.18 in the centre, 0.045 halfway out and 0 at
            // `width`, so the outer edge doesn't show.
            color.setAlphaF(static_cast<float>(0.18 * (1 - distance) * (1 - distance)));
            shadow.setPixel(x, y, qPremultiply(color.rgba()));
        }
    }
    return shadow;
}

}  // namespace

PageView::PageView(QWidget* parent) : QAbstractScrollArea(parent), zoom_(fitWidth) {
    setObjectName("PageView");
    setFrameShape(QFrame::NoFrame);
    setFocusPolicy(Qt::StrongFocus);
    for (QScrollBar* bar : {verticalScrollBar(), horizontalScrollBar()}) bar->setSingleStep(40);
    // Qt no longer clears the ground, so paintEvent has to fill all of the exposed area itself.
    viewport()->setAttribute(Qt::WA_OpaquePaintEvent);
}

// The scroll position isn't reset here, just cut to the new range; a caller who wants an end of
// the page calls scrollTo afterwards.
void PageView::SetPage(const QSizeF& size, const QString& reason) {
    size_ = size;
    reason_ = reason;
    setAccessibleDescription(reason);
    picture_ = {};
    // What was left of a notch on the former page must not help to turn this one.
    wheelRest_ = {};
    layOut();
    // Needed besides layOut, which asks for no repaint when the new page has the same pixel size.
    viewport()->update();
}

void PageView::SetPicture(const QImage& picture) {
    // Copies of one image share their key, so giving the same picture again costs no repaint.
    if (picture.cacheKey() == picture_.cacheKey()) return;
    picture_ = picture;
    viewport()->update();
}

void PageView::ClearPage() { SetPage({}); }

// Layout: sizes in device pixels, scrolling in logical ones.

QSizeF PageView::fullSize(const QSizeF& millimetres) const {
    // At 96 dpi an A4 page is about 794 x 1123 logical pixels at 100 percent.
    return {millimetres.width() / 25.4 * logicalDpiX(), millimetres.height() / 25.4 * logicalDpiY()};
}

double PageView::scaleFor(const QSizeF& millimetres) const {
    // Anything above zero is taken as a percentage, so the constants of the fit modes must not be
    // positive.
    if (zoom_ > 0) return zoom_ / 100.0;
    const QSizeF full = fullSize(millimetres);
    // The room without any scroll bars, so that the scale doesn't depend on whether they are shown
    // now and can't swing to and fro with them.
    const QSize room = maximumViewportSize() - QSize(2 * margin, 2 * margin);
    // Fitting the width, A4 at 96 dpi in a room of 800 x 600 first gets 800 / 793.7 = 1.008. That
    // makes it 1131 high, so a vertical bar is needed; if it is 17 wide, the scale becomes 783 /
    // 793.7 = 0.987. Fitting the page takes 600 / 1122.5 = 0.53.
    double scale = room.width() / full.width();
    if (zoom_ == fitPage)
        scale = std::min(scale, room.height() / full.height());
    else if (full.height() * scale > room.height())
        scale = (room.width() - verticalScrollBar()->sizeHint().width()) / full.width();
    // The lower bound also catches a viewport smaller than its margins, where the scale would be
    // zero or negative.
    return std::clamp(scale, 0.01, largestScale);
}

QSize PageView::pagePixels(const QSizeF& millimetres) const {
    const QSizeF pixels = fullSize(millimetres) * scaleFor(millimetres) * devicePixelRatioF();
    return pixels.toSize().expandedTo({1, 1});
}

QSize PageView::pictureSize(const QSizeF& millimetres) const {
    const QSize pixels = pagePixels(millimetres);
    // Limits the memory for one picture. 8000 x 8000 is four times too much, so both sides are
    // halved to 4000. drawPage stretches the result to the page's full size.
    const double excess = double(pixels.width()) * pixels.height() / mostPixels;
    if (excess <= 1) return pixels;
    const double share = 1 / std::sqrt(excess);
    return QSize(static_cast<int>(pixels.width() * share), static_cast<int>(pixels.height() * share))
        .expandedTo({1, 1});
}

int PageView::percentage() const { return hasPage() ? static_cast<int>(std::lround(scaleFor(size_) * 100)) : 100; }

/// The page's corner in the viewport.
QPointF PageView::pageStart() const {
    const QSizeF page = QSizeF(pagePixels(size_)) / devicePixelRatioF();
    // Centres a page that is shorter than the room and otherwise leaves the margin: a length of
    // 600 in 1000 starts at 200, one of 1200 scrolled by 50 at 16 - 50 = -34.
    const auto start = [](const QScrollBar& bar, int room, double length) {
        return std::max(double(margin), (room - length) / 2) - bar.value();
    };
    return {start(*horizontalScrollBar(), viewport()->width(), page.width()),
            start(*verticalScrollBar(), viewport()->height(), page.height())};
}

void PageView::layOut() {
    QSize content;
    if (hasPage()) {
        const QSizeF page = QSizeF(pagePixels(size_)) / devicePixelRatioF();
        // Cut, not rounded up: a page fitted to 783 at ratio 1.5 takes 1175 device pixels, which
        // is 783.33, and the fraction must not call for a horizontal bar.
        content =
            QSize(static_cast<int>(page.width()), static_cast<int>(page.height())) + QSize(2 * margin, 2 * margin);
    }
    // A bar takes room, so the other one may be needed because of it.
    QSize room = maximumViewportSize();
    const int extent = verticalScrollBar()->sizeHint().width();
    // With bars of 17, content of 810 x 590 in 800 x 600 is too wide; the horizontal bar leaves a
    // height of 583, so the vertical one is needed too. The ranges become 27 and 7.
    const bool isTall = content.height() > room.height() ||
                        (content.width() > room.width() && content.height() > room.height() - extent);
    const bool isWide = content.width() > room.width() - (isTall ? extent : 0);
    room -= QSize(isTall ? extent : 0, isWide ? extent : 0);
    horizontalScrollBar()->setPageStep(room.width());
    horizontalScrollBar()->setRange(0, std::max(0, content.width() - room.width()));
    verticalScrollBar()->setPageStep(room.height());
    verticalScrollBar()->setRange(0, std::max(0, content.height() - room.height()));
    // The cursor doubles as the state of dragging: the mouse handlers test its shape, so an open
    // hand must mean that there is something to scroll.
    viewport()->setCursor(isTall || isWide ? Qt::OpenHandCursor : Qt::ArrowCursor);

    const QSize pixels = hasPage() ? pagePixels(size_) : QSize();
    // The owner hears of a change in device pixels alone, which includes a move to a screen with
    // another ratio.
    if (std::exchange(laidOutPixels_, pixels) == pixels) return;
    viewport()->update();
    if (OnResize) OnResize();
}

void PageView::SetZoom(int zoom, QPoint anchor) {
    if (zoom > 0) zoom = std::clamp(zoom, std::ranges::min(zoomSteps), std::ranges::max(zoomSteps));
    if (zoom == zoom_) return;
    // Measured before the zoom changes, while pageStart() still gives the old corner.
    const QPointF offset = anchor - pageStart();
    const double before = hasPage() ? scaleFor(size_) : 1;
    zoom_ = zoom;
    layOut();
    if (hasPage()) {
        // If the anchor is at 300 and the page started at 100, the point is 200 into the page. At
        // double size it is 400 in; with the page now starting at 16, it lies at 416, so the view
        // scrolls on by 116. The bars cut what goes beyond their ends.
        const QPointF shift = pageStart() + offset * (scaleFor(size_) / before) - anchor;
        SetPlace(place() + shift.toPoint());
    }
    if (OnZoomChange) OnZoomChange();
}

void PageView::zoomStep(bool in, QPoint anchor) {
    const int now = percentage();
    // The steps must be in ascending order. If they were 50, 100 and 200, a page at 130 would go
    // to 200 or 100, and one at 100 to 200 or 50. Starting from the percentage lets this work from
    // the fit modes as well.
    const auto larger = std::ranges::upper_bound(zoomSteps, now);
    const auto notSmaller = std::ranges::lower_bound(zoomSteps, now);
    if (in && larger != std::end(zoomSteps)) SetZoom(*larger, anchor);
    if (!in && notSmaller != std::begin(zoomSteps)) SetZoom(*(notSmaller - 1), anchor);
}

void PageView::scrollTo(Edge edge) {
    verticalScrollBar()->setValue(edge == Edge::top ? 0 : verticalScrollBar()->maximum());
}

QPoint PageView::place() const { return {horizontalScrollBar()->value(), verticalScrollBar()->value()}; }

void PageView::SetPlace(QPoint place) {
    horizontalScrollBar()->setValue(place.x());
    verticalScrollBar()->setValue(place.y());
}

void PageView::resizeEvent(QResizeEvent*) { layOut(); }

// Painting places the page by the bars' values, so a repaint is all that scrolling takes.
void PageView::scrollContentsBy(int, int) { viewport()->update(); }

// Painting.

void PageView::paintEvent(QPaintEvent* event) {
    // Queued, because laying out changes the bars and may call OnResize, which doesn't belong in
    // the middle of a paint. The first paint comes here too, as ratio_ starts at 0.
    if (std::exchange(ratio_, devicePixelRatioF()) != devicePixelRatioF())  // on another screen
        QMetaObject::invokeMethod(
            this, [this] { layOut(); }, Qt::QueuedConnection);

    QPainter painter(viewport());
    // Somewhat darker than the panels around, so that paper stands out.
    painter.fillRect(event->rect(), palette().color(QPalette::Window).darker(108));
    if (hasPage()) {
        const controls::DevicePixels device(painter);
        drawPage(painter, {device.map(pageStart()).toPoint(), pagePixels(size_)}, device.ratio());
    }
    if (showsFocus_) {
        painter.setPen(QPen(palette().color(QPalette::Link), 2));
        // Half of the pen's width lies outside the line, so an inset of 1 keeps the frame within
        // the viewport.
        painter.drawRect(viewport()->rect().adjusted(1, 1, -1, -1));
    }
}

void PageView::drawPage(QPainter& painter, const QRect& page, qreal ratio) {
    const int width = controls::DevicePixels::wholePixels(shadowWidth, ratio);
    // Made again when the pixel ratio changes its width, or after a change of palette has emptied
    // it.
    if (shadow_.width() != 2 * width + 1) shadow_ = makeShadow(width, palette().color(QPalette::Shadow));
    const int drop = width / 6;
    // Shifted down by a sixth of its width, 2 pixels of 12, as if the light came from above.
    const QRect shadow = page.adjusted(-width, drop - width, width, drop + width);
    const QPoint start(width, width), end(shadow.width() - width, shadow.height() - width);
    controls::drawNineParts(painter, {shadow, start, end}, shadow_, {shadow_.rect(), start, start + QPoint(1, 1)},
                            false);
    // The shifted middle of the shadow shows below the page as a band `drop` high, which gets the
    // colour of the shadow's centre.
    painter.fillRect(page.x(), page.y() + page.height(), page.width(), drop, shadow_.pixelColor(start));

    // Paper is white, and what is written on it dark, in every skin.
    if (picture_.isNull()) {
        painter.fillRect(page, Qt::white);
    } else if (picture_.size() == page.size()) {
        // Pixel for pixel, so that text stays crisp.
        painter.drawImage(page.topLeft(), picture_);
    } else {
        // Reached by a thumbnail standing in, a picture of a former zoom, or one that pictureSize
        // has limited.
        painter.setRenderHint(QPainter::SmoothPixmapTransform);
        painter.drawImage(page, picture_);
    }
    if (reason_.isEmpty()) return;
    QFont font = this->font();
    // The page's rectangle is in device pixels here, so the font must be scaled to match.
    font.setPixelSize(static_cast<int>(fontInfo().pixelSize() * ratio));
    painter.setFont(font);
    painter.setPen(Qt::darkGray);
    const int inset = std::min(page.width() / 10, static_cast<int>(margin * ratio));
    painter.drawText(page.adjusted(inset, inset, -inset, -inset), Qt::AlignCenter | Qt::TextWordWrap, reason_);
}

void PageView::changeEvent(QEvent* event) {
    // The shadow's colour comes from the palette.
    if (event->type() == QEvent::PaletteChange) shadow_ = {};
    QAbstractScrollArea::changeEvent(event);
}

// Input.

void PageView::scrollOrTurn(int distance) {
    // The bar cuts the value to its range, so a value that doesn't move means the end was reached
    // before. At 480 of 500, a step of 40 goes to 500 and the next one turns the page. The
    // distance must not be 0, which would count as turning back.
    const int before = verticalScrollBar()->value();
    verticalScrollBar()->setValue(before + distance);
    if (verticalScrollBar()->value() == before && OnTurn)
        distance > 0 ? OnTurn(1, Edge::top) : OnTurn(-1, Edge::bottom);
}

void PageView::wheelEvent(QWheelEvent* event) {
    event->accept();
    if (!hasPage()) return;
    QPoint angle = event->angleDelta();
    if (event->modifiers() & Qt::ControlModifier) {
        wheelRest_ += angle;
        // Takes one zoom step for each whole notch and keeps the rest with its sign: 300 makes two
        // steps and leaves 60.
        for (; std::abs(wheelRest_.y()) >= wheelNotch; wheelRest_.ry() -= wheelRest_.y() > 0 ? wheelNotch : -wheelNotch)
            zoomStep(wheelRest_.y() > 0, event->position().toPoint());
        return;
    }
    if (event->modifiers() & Qt::ShiftModifier) angle = angle.transposed();
    const int step = 3 * verticalScrollBar()->singleStep();
    QScrollBar& across = *horizontalScrollBar();
    across.setValue(across.value() - angle.x() * step / wheelNotch);

    // What a touchpad sends in small pieces turns the page only when it makes a whole notch.
    const int end = angle.y() < 0 ? verticalScrollBar()->maximum() : 0;
    if (verticalScrollBar()->value() != end) {
        // While there is still something to scroll, nothing is saved up, so the movement that
        // reaches the end doesn't turn the page as well.
        wheelRest_ = {};
        verticalScrollBar()->setValue(verticalScrollBar()->value() - angle.y() * step / wheelNotch);
        return;
    }
    wheelRest_ += angle;
    if (std::abs(wheelRest_.y()) < wheelNotch) return;
    const bool isForward = wheelRest_.y() < 0;
    wheelRest_ = {};
    scrollOrTurn(isForward ? step : -step);
}

void PageView::mousePressEvent(QMouseEvent* event) {
    if (event->button() != Qt::LeftButton || viewport()->cursor().shape() != Qt::OpenHandCursor) return;
    viewport()->setCursor(Qt::ClosedHandCursor);
    dragPoint_ = event->pos();
}

void PageView::mouseMoveEvent(QMouseEvent* event) {
    if (viewport()->cursor().shape() != Qt::ClosedHandCursor) return;
    // The page follows the pointer: moving it 10 to the right lowers the bar's value by 10.
    SetPlace(place() + dragPoint_ - event->pos());
    dragPoint_ = event->pos();
}

void PageView::mouseReleaseEvent(QMouseEvent*) {
    if (viewport()->cursor().shape() == Qt::ClosedHandCursor) viewport()->setCursor(Qt::OpenHandCursor);
}

void PageView::keyPressEvent(QKeyEvent* event) {
    const bool hasModifier = event->modifiers() & (Qt::ControlModifier | Qt::AltModifier | Qt::MetaModifier);
    // Ignored keys go on to the parent, which lets shortcuts with modifiers work while the page
    // has the focus.
    if (!hasPage() || !OnTurn || hasModifier) return event->ignore();
    QScrollBar& across = *horizontalScrollBar();
    const int step = verticalScrollBar()->singleStep();
    // One step less than a screen, so that a strip of the former view stays in sight for
    // orientation.
    const int screen = std::max(step, verticalScrollBar()->pageStep() - step);
    const auto sideways = [&](int direction) {
        // Left and right turn pages when there is nothing to scroll sideways.
        across.maximum() > 0 ? across.setValue(across.value() + direction * step) : OnTurn(direction, Edge::top);
    };
    switch (event->key()) {
        case Qt::Key_Up: return scrollOrTurn(-step);
        case Qt::Key_Down: return scrollOrTurn(step);
        case Qt::Key_Left: return sideways(-1);
        case Qt::Key_Right: return sideways(1);
        case Qt::Key_PageUp: return scrollOrTurn(-screen);
        case Qt::Key_PageDown: return scrollOrTurn(screen);
        // Scrolls first, since the owner may do nothing when this page is already the first.
        case Qt::Key_Home: return scrollTo(Edge::top), OnTurn(-everyPage, Edge::top);
        case Qt::Key_End: return scrollTo(Edge::bottom), OnTurn(everyPage, Edge::bottom);
        default: event->ignore();
    }
}

void PageView::focusInEvent(QFocusEvent* event) {
    // A frame for those who come by keyboard; a click shows none.
    showsFocus_ = event->reason() == Qt::TabFocusReason || event->reason() == Qt::BacktabFocusReason;
    viewport()->update();
}

void PageView::focusOutEvent(QFocusEvent*) {
    showsFocus_ = false;
    viewport()->update();
}

}  // namespace folioport::window
