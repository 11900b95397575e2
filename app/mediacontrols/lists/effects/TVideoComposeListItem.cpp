/*
 * Leaves rendering to the view, which holds the effect engine and the two frames that its items
 * share.
 */
#include "app/mediacontrols/lists/effects/TVideoComposeListItem.h"

#include "app/mediacontrols/lists/effects/TVideoComposeListView.h"

namespace folioport::mediacontrols {

QImage TVideoComposeListItem::UpdateImage() { return static_cast<TVideoComposeListView&>(ListView()).preview(*this); }

}  // namespace folioport::mediacontrols
