#pragma once

#include <vector>

#include "components/docxrenderer/text/Line.h"

namespace folioport::docxrenderer {

/// The frames and grounds with lines of their own, and pictures with captions, that a longer text runs round. From the
/// top; none lies in another.
std::vector<graphics::Box> findBoxes(const DrawnPage& page, const std::vector<Line>& lines);

}  // namespace folioport::docxrenderer
