/*
 * Paints in two layers. First refresh() brings a stored picture of the lines up to date, which is
 * copied to the target; then the marks, or during playback just the play cursor, are drawn over
 * the copy. So cursors and frames can move while the picture stays as it is. The picture is
 * redrawn whole after invalidate() or for a new size or ratio, otherwise only where items ask for
 * it. During an update the old one stays, unless force() was called.
 */
#include "app/mediacontrols/timeline/lines/container/ContainerPainter.h"

#include <cmath>
#include <utility>

#include "app/mediacontrols/timeline/items/drawVerticalLine.h"
#include "app/mediacontrols/timeline/lines/container/TDorvLineContainer3.h"
#include "app/mediacontrols/timeline/lines/container/drawTimeFrame.h"
#include "app/mediacontrols/timeline/lines/container/gestures/ContainerGesture.h"
#include "app/mediacontrols/timeline/lines/line/TDorvLine3.h"

namespace folioport::mediacontrols {

ContainerPainter::ContainerPainter(TDorvLineContainer3& container) : container_(container), param_(container.Param()) {}

void ContainerPainter::paint(QPainter& painter) {
    const ParentQueries& parent = *param_.Parent;
    const bool hasView = !parent.hasScale() || parent.startView() < parent.endView();
    const bool isForced = std::exchange(isForced_, false);
    const bool isFrozen = container_.isUpdating() && !picture_.isNull() && !isForced;
    if (hasView && !isFrozen) refresh(painter.device()->devicePixelRatioF());

    const QSizeF size = QSizeF(picture_.size()) / picture_.devicePixelRatio();
    // A frozen picture may be smaller than a container that has grown meanwhile.
    if (size.width() < container_.width() || size.height() < container_.height())
        painter.fillRect(container_.rect(), parent.shadeColor());
    painter.drawImage(0, 0, picture_);

    if (container_.isPlaying()) {
        const double position = container_.MoveCursorPos();
        if (position >= parent.startView()) drawLine(painter, parent.posToPixel(position), parent.moveCursorColor());
    } else if (!container_.isUpdating()) {
        drawMarks(painter);
    }
}

void ContainerPainter::refresh(qreal ratio) {
    const QRect whole = container_.rect();
    // Rounded up to cover the last partial pixel: a width of 101 at a ratio of 1.5 gives 152.
    const QSize size(static_cast<int>(std::ceil(whole.width() * ratio)),
                     static_cast<int>(std::ceil(whole.height() * ratio)));
    if (picture_.size() != size || picture_.devicePixelRatio() != ratio) {
        picture_ = QImage(size, QImage::Format_RGB32);
        picture_.setDevicePixelRatio(ratio);
        isStale_ = true;
    }
    // Returns before isStale_ is cleared, so the full redraw is still due.
    if (picture_.isNull()) return;

    QRegion region;
    const bool isWhole = std::exchange(isStale_, false);
    if (isWhole)
        region = whole;
    else
        for (const auto& item : param_.Items)
            if (item->NeedRedraw() && container_.ItemIsVisible(item.get()) && item->IsVisible())
                region += item->GetRectForPaint().adjusted(0, -1, 0, 1) & whole;
    if (region.isEmpty()) return;

    QPainter painter(&picture_);
    painter.setClipRegion(region);
    painter.fillRect(whole, param_.Parent->shadeColor());
    painter.setPen(container_.palette().color(QPalette::WindowText));
    util::DrawAlignText(painter, container_.Caption(), whole, container_.font(), container_.TLTextAlign());
    // A handler may change the list.
    const QRect scrolling = whole.adjusted(0, container_.fixedHeight(), 0, 0);
    for (int i = container_.GetItemCount() - 1; i >= 0; --i) {
        TDorvBaseLine3* item = container_.GetItem(i);
        if (!item || !container_.ItemIsVisible(item) || !region.intersects(item->GetRectForPaint())) continue;
        // Scrolling items may reach under the fixed ones and must not paint over them.
        painter.setClipRegion(container_.isFixed(item) ? region : region & scrolling);
        item->Draw(painter);
    }
    if (isWhole) param_.dropHiddenPictures();
}

// Here x counts from the right edge of the head column, whose width is added below. A negative x
// would run across the heads and is dropped.
void ContainerPainter::drawLine(QPainter& painter, int x, const QColor& color) const {
    if (x >= 0 && x <= container_.width())
        drawVerticalLine(painter, x + param_.HeadWidth, 0, container_.height(), param_.Parent->cursorStyle(), color);
}

void ContainerPainter::drawMarks(QPainter& painter) {
    const ParentQueries& parent = *param_.Parent;
    container_.gesture().draw(painter);
    if (dropLine_ && container_.ItemIsVisible(dropLine_))
        drawTimeFrame(painter, *dropLine_, dropStart_, dropEnd_, param_.Events->OnDropRectDraw);

    // The values of guides are pixels already, so they don't pass through posToPixel(). The loop
    // ends at the first null, behind the last guide.
    for (int i = 0; const TDorvMarker3* guide = container_.Guides().GetMarker(i); ++i)
        drawLine(painter, static_cast<int>(guide->Value()), parent.fullLineColor());
    if (parent.isScaleVisible() && parent.scaleMarkers())
        for (int i = 0; i < parent.scaleMarkers()->Count(); ++i)
            if (const TDorvMarker3* marker = parent.visibleScaleMarker(i); marker && marker->FullDraw())
                drawLine(painter, parent.posToPixel(marker->Value()), parent.markerColor(i));
    // Drawn last, so that the cursor lies over guides and markers.
    if (parent.fullCursor()) drawLine(painter, parent.posToPixel(parent.selectPos()), parent.cursorColor());
}

void ContainerPainter::setDropRect(TDorvLine3* line, double start, double end) {
    dropLine_ = line;
    dropStart_ = start;
    dropEnd_ = end;
    // A repaint is enough: the frame lies over the picture, which stays valid.
    container_.update();
}

}  // namespace folioport::mediacontrols
