/*
 * Puts a drawing into one box at (0, 0) that points to it, so the drawing must outlive the box.
 */
#include "components/layout/drawings/layOutDrawing.h"

namespace folioport::layout {

// PROVISIONAL
Box layOutDrawing(const Drawing& drawing, Length width, Length height, const LayoutContext&) {
    return {{0, 0, width, height}, DrawingBox{&drawing}};
}

}  // namespace folioport::layout
