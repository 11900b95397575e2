/*
 * Holds the caption and picture number of an item and asks the view to repaint only when a setter
 * changes them.
 */
#include "app/mediacontrols/lists/items/TStaticListItem.h"

#include <utility>

#include "app/mediacontrols/lists/items/TStaticListView.h"

namespace folioport::mediacontrols {

void TStaticListItem::SetCaption(const QString& caption) {
    // exchange stores the new caption and returns the old one to compare.
    if (std::exchange(caption_, caption) != caption) view_.viewport()->update();
}

void TStaticListItem::SetImageIndex(int index) {
    if (std::exchange(imageIndex_, index) != index) view_.viewport()->update();
}

void TStaticListItem::DrawIcon(QPainter& painter, const QRect& rect) {
    if (const ImageList* images = view_.Images()) painter.drawImage(rect.topLeft(), images->GetImage(imageIndex_));
}

}  // namespace folioport::mediacontrols
