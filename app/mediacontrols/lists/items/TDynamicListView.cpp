/*
 * Animates the item under the pointer and caches the pictures that items render. Mouse, leave,
 * disable and hide events set or clear pointer_, while layout and scrolling move items beneath it;
 * all of them end in followPointer, which resets the item left behind, starts the new one and
 * keeps the timer running only while an item is hot.
 */
#include "app/mediacontrols/lists/items/TDynamicListView.h"

#include <QMouseEvent>
#include <algorithm>

namespace folioport::mediacontrols {

TDynamicListView::TDynamicListView(QWidget* parent) : TStaticListView(parent) {
    setMouseTracking(true);
    timer_.setInterval(15);
    connect(&timer_, &QTimer::timeout, this, [this] { OnTimer(); });
}

std::shared_ptr<TStaticListItem> TDynamicListView::CreateListItem() {
    return std::make_shared<TDynamicListItem>(*this);
}

QImage TDynamicListView::picture(quint64 id, const std::function<QImage()>& render) {
    if (const QImage* known = pictures_.object(id)) return *known;
    const QImage image = render();
    // The cost is the size in kilobytes plus one: 40000 bytes cost 40, a null picture 1. QCache at
    // once deletes an object that costs more than its limit, so the cap lets even a huge picture
    // in.
    const auto kilobytes = std::min<qsizetype>(1 + image.sizeInBytes() / 1024, mostKilobytes);
    pictures_.insert(id, new QImage(image), static_cast<int>(kilobytes));
    return image;
}

void TDynamicListView::LargeImagesChange() {
    // keys() is a list of its own, so entries can be removed during the loop.
    for (const quint64 id : pictures_.keys())
        if (pictures_.object(id)->isNull()) pictures_.remove(id);
}

void TDynamicListView::invalidateImages() {
    pictures_.clear();
    viewport()->update();
}

bool TDynamicListView::viewportEvent(QEvent* event) {
    if (event->type() == QEvent::MouseMove) setPointer(static_cast<QMouseEvent*>(event)->position().toPoint());
    if (event->type() == QEvent::Leave) setPointer({});
    return TStaticListView::viewportEvent(event);
}

void TDynamicListView::changeEvent(QEvent* event) {
    if (event->type() == QEvent::EnabledChange && !isEnabled()) setPointer({});
    TStaticListView::changeEvent(event);
}

void TDynamicListView::hideEvent(QHideEvent* event) {
    setPointer({});
    TStaticListView::hideEvent(event);
}

// Items have moved under the pointer.
void TDynamicListView::updateGeometries() {
    // The base class goes first, so that indexAt already answers for the new layout.
    TStaticListView::updateGeometries();
    followPointer();
}

void TDynamicListView::scrollContentsBy(int dx, int dy) {
    TStaticListView::scrollContentsBy(dx, dy);
    followPointer();
}

void TDynamicListView::setPointer(std::optional<QPoint> pointer) {
    pointer_ = pointer;
    followPointer();
}

void TDynamicListView::followPointer() {
    const QModelIndex index = pointer_ ? indexAt(*pointer_) : QModelIndex();
    if (index != hot_) {
        // If the hot row was removed, the persistent index is invalid and its row -1 yields no
        // item to reset.
        if (TDynamicListItem* item = hotItem()) {
            item->ResetProgress();
            update(hot_);
        }
        hot_ = index;
        if (TDynamicListItem* item = hotItem()) {
            item->BeginProgress();
            update(hot_);
        }
    }
    if (!hot_.isValid())
        timer_.stop();
    else if (!timer_.isActive())
        timer_.start();
}

void TDynamicListView::OnTimer() {
    // Makes sure that the item about to be advanced is still the one under the pointer.
    followPointer();
    if (TDynamicListItem* item = hotItem()) {
        item->UpdateProgress();
        update(hot_);
    }
}

}  // namespace folioport::mediacontrols
