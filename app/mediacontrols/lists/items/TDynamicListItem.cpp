/*
 * Keeps the progress of an item and renders its picture on demand. Each call of setProgress drops
 * the picture from the view's cache, so the next Image call finds none under id_ and runs
 * UpdateImage for the new moment.
 */
#include "app/mediacontrols/lists/items/TDynamicListItem.h"

#include <cmath>

#include "app/mediacontrols/lists/items/TDynamicListView.h"

namespace folioport::mediacontrols {

TDynamicListItem::TDynamicListItem(TDynamicListView& view)
    : TStaticListItem(view), view_(view), id_(view.newPictureId()) {}

void TDynamicListItem::SetStartProgress(double progress) {
    if (std::isfinite(progress)) startProgress_ = progress;
}

void TDynamicListItem::SetDefaultProgress(double progress) {
    // An unchanged default returns early, so that an animation under way isn't set back.
    if (!std::isfinite(progress) || progress == defaultProgress_) return;
    defaultProgress_ = progress;
    ResetProgress();
}

void TDynamicListItem::setProgress(double progress) {
    progress_ = progress;
    invalidateImage();
}

void TDynamicListItem::stepProgress(double first, double last) {
    // With the limits -0.1 and 0.9, 0.5 goes on to 0.51, while a step beyond 0.9 starts again at
    // -0.1.
    const double next = progress_ + 0.01;
    setProgress(next > last ? first : next);
}

void TDynamicListItem::invalidateImage() { view_.forgetPicture(id_); }

QImage TDynamicListItem::Image() {
    return view_.picture(id_, [this] { return UpdateImage(); });
}

void TDynamicListItem::DrawIcon(QPainter& painter, const QRect& rect) {
    if (ListView().ViewStyle() != vsIcon) {
        // Other styles take the first small image and render nothing.
        if (const ImageList* images = ListView().SmallImages()) painter.drawImage(rect.topLeft(), images->GetImage(0));
        return;
    }
    const QImage image = Image();
    const QSize size = image.deviceIndependentSize().toSize();
    painter.drawImage(rect.topLeft() + QPoint((rect.width() - size.width()) / 2, (rect.height() - size.height()) / 2),
                      image);
}

}  // namespace folioport::mediacontrols
