#pragma once

#include "components/docxrenderer/structure/Row.h"

namespace folioport::docxrenderer {

/// Finds texts that another one runs round, with or without a frame. That one was drawn line by line, just before or
/// after. Finds notes in the margin too, if one of them was drawn between two lines of its paragraph. `parts` are those
/// of all lines, in the order of drawing.
std::vector<graphics::Box> findNotches(const DrawnPage& page, const std::vector<DrawnPart>& parts);

}  // namespace folioport::docxrenderer
