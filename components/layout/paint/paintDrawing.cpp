#include "components/layout/paint/paintDrawing.h"

namespace folioport::layout {

// PROVISIONAL
void paintDrawing(const DrawingBox&, const Rect&, IKwRenderer&) {}

}  // namespace folioport::layout
