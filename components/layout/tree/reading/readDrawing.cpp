#include "components/layout/tree/reading/readDrawing.h"

#include "components/layout/tree/Drawing.h"

namespace folioport::layout {

// PROVISIONAL: only its room.
std::shared_ptr<const Drawing> readDrawing(FoReading&, pugi::xml_node node) {
    return std::make_shared<const Drawing>(Drawing{lengthOf(node, "width"), lengthOf(node, "height")});
}

}  // namespace folioport::layout
