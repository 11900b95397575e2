#pragma once

#include "components/layout/Box.h"
#include "graphics/drawing/geometry.h"
#include "interfaces/IKwRenderer.h"

namespace folioport::layout {

/// A page that is set. Its boxes count from the paper's top left corner.
struct PageBoxes {
    Length width = 0, height = 0;
    std::optional<Color> color;
    Boxes behind;           // page borders behind the text
    Boxes headerAndFooter;  // with their floats
    Boxes body;             // with its notes; its floats are painted before and after it
    Boxes inFront;          // page borders in front
};

/// Records one page, from NewPage to its end. Throws Failure when the renderer fails; a picture that it refuses is left
/// out.
void paintPage(const PageBoxes& page, IKwRenderer& renderer);

inline graphics::Box inMillimetres(const Rect& rect) {
    return {inMillimetres(rect.x), inMillimetres(rect.y), inMillimetres(rect.width), inMillimetres(rect.height)};
}

/// Throws Failure unless the renderer has taken a command.
void requireDrawn(HRESULT answer, const IKwRenderer& renderer);

/// Paints boxes that count from (x, y) under the renderer's transform: the floats behind the text, the text, the floats
/// in front of it. It changes brush, pen and font.
void paintStory(const Boxes& boxes, Length x, Length y, IKwRenderer& renderer);

}  // namespace folioport::layout
