#pragma once

#include "components/layout/Box.h"
#include "interfaces/IKwRenderer.h"

namespace folioport::layout {

/// Paints a drawing with its texts under the renderer's transform. The caller brings the renderer's state back.
void paintDrawing(const DrawingBox& drawing, const Rect& rect, IKwRenderer& renderer);

}  // namespace folioport::layout
