#include "components/fo/shapes/presetShapes.h"

namespace folioport::fo {

// PROVISIONAL
Outline outlineOf(const document::RtfShape&, double width, double height) {
    const graphics::Box box{0, 0, width, height};
    return {{{graphics::Path::rectangle(box)}}, box};
}

}  // namespace folioport::fo
