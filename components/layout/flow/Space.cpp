/*
 * Gives an inner area its own view of the page: seen from an area at (100, 50), paper at (0, 0)
 * lies at (-100, -50).
 */
#include "components/layout/flow/Space.h"

namespace folioport::layout {

Space Space::within(const Rect& area) const {
    Space inner = *this;
    inner.width = area.width;
    inner.height = area.height;
    inner.leastBottom = 0;
    inner.paper = paper.movedBy(-area.x, -area.y);
    inner.margins = margins.movedBy(-area.x, -area.y);
    inner.floats = floats.movedBy(-area.x, -area.y);
    return inner;
}

}  // namespace folioport::layout
