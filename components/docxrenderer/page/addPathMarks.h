#pragma once

#include <vector>

#include "components/docxrenderer/page/ClipAreas.h"
#include "components/docxrenderer/page/Mark.h"
#include "graphics/drawing/RendererBase.h"

namespace folioport::docxrenderer {

/// Adds what shows of a path: its rules and rectangles where it has nothing else, or one shape.
void addPathMarks(std::vector<Mark>& marks, const graphics::Path& path, graphics::Painting painting,
                  const graphics::DrawingState& state, const ClipArea& clip, std::uint32_t order);

}  // namespace folioport::docxrenderer
