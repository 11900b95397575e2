#pragma once

#include "components/layout/Box.h"
#include "graphics/drawing/geometry.h"
#include "interfaces/IKwRenderer.h"

namespace folioport::layout {

/// Both change the brush's colour, and nothing else.
void fillBox(const graphics::Box& area, Color color, IKwRenderer& renderer);
void paintRule(const Rule& rule, const graphics::Box& area, IKwRenderer& renderer);

}  // namespace folioport::layout
