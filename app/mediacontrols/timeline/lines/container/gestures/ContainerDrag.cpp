/*
 * Gives the drags over a container their shared way to find the list position under the pointer.
 */
#include "app/mediacontrols/timeline/lines/container/gestures/ContainerDrag.h"

#include <algorithm>

#include "app/mediacontrols/timeline/lines/container/HitTests.h"
#include "app/mediacontrols/timeline/lines/container/TDorvLineContainer3.h"

namespace folioport::mediacontrols {

ContainerDrag::ContainerDrag(TDorvLineContainer3& container) : container_(container), param_(container.Param()) {}

int ContainerDrag::targetAt(const QPoint& point) const {
    // At a height of 200, 250 becomes 199; the inner limit keeps the range valid at height 0.
    const int y = std::clamp(point.y(), 0, std::max(container_.height() - 1, 0));
    const TDorvBaseLine3* item = HitTests(container_).itemAt(y);
    return item ? item->GlobalIndex() : container_.GetItemCount();
}

}  // namespace folioport::mediacontrols
