/*
 * Measures and moves a group of boxes as one.
 */
#include "components/layout/boxes/Box.h"

#include <algorithm>

namespace folioport::layout {

Rect boundsOf(const Boxes& boxes) {
    if (boxes.empty()) return {};
    // Starts with the edges reversed, so that the first box sets all four. An empty list must be
    // answered before, as these values are no real bounds.
    Length left = unbounded, top = unbounded, right = -unbounded, bottom = -unbounded;
    for (const Box& box : boxes) {
        left = std::min(left, box.rect.x);
        top = std::min(top, box.rect.y);
        right = std::max(right, box.rect.right());
        bottom = std::max(bottom, box.rect.bottom());
    }
    return {left, top, right - left, bottom - top};
}

void moveBoxes(Boxes& boxes, Length dx, Length dy) {
    for (Box& box : boxes) box.rect = box.rect.movedBy(dx, dy);
}

}  // namespace folioport::layout
