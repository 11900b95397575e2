#pragma once

#include "components/layout/Box.h"
#include "graphics/drawing/geometry.h"
#include "interfaces/IKwRenderer.h"

namespace folioport::layout {

inline graphics::Box inMillimetres(const Rect& rect) {
    return {inMillimetres(rect.x), inMillimetres(rect.y), inMillimetres(rect.width), inMillimetres(rect.height)};
}

/// Throws Failure unless the renderer has taken a command.
void requireDrawn(HRESULT answer, const IKwRenderer& renderer);

/// Paints boxes that count from (x, y) under the renderer's transform: the floats behind the text, the text, the floats
/// in front of it. It changes brush, pen and font.
void paintStory(const Boxes& boxes, Length x, Length y, IKwRenderer& renderer);

}  // namespace folioport::layout
