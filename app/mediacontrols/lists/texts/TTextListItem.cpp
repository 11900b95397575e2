/*
 * Has the view repaint after an item's settings change, and leaves the making of its picture to
 * the view.
 */
#include "app/mediacontrols/lists/texts/TTextListItem.h"

#include "app/mediacontrols/lists/texts/TTextListView.h"

namespace folioport::mediacontrols {

void TTextListItem::SetSettings(const Text::Settings& settings) {
    settings_ = settings;
    invalidateImage();
    ListView().viewport()->update();
}

// The cast needs the item to belong to a TTextListView.
QImage TTextListItem::UpdateImage() { return static_cast<TTextListView&>(ListView()).preview(*this); }

}  // namespace folioport::mediacontrols
