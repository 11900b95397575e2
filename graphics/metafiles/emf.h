#pragma once

#include <string_view>

#include "graphics/drawing/geometry.h"
#include "interfaces/IKwRenderer.h"

namespace folioport::graphics::metafiles {

/// Both throw DamagedRecord for a header that is damaged, before anything is drawn.
Point emfSize(std::string_view bytes);
void playEmf(std::string_view bytes, IKwRenderer& renderer, const Box& box);

}  // namespace folioport::graphics::metafiles
