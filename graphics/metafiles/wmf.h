#pragma once

#include <optional>
#include <string_view>

#include "graphics/drawing/geometry.h"
#include "interfaces/IKwRenderer.h"

namespace folioport::graphics::metafiles {

/// Both throw DamagedRecord for a header that is damaged, before anything is drawn. A file that is not placeable and
/// sets no window has no size.
std::optional<Point> wmfSize(std::string_view bytes);
void playWmf(std::string_view bytes, IKwRenderer& renderer, const Box& box);

}  // namespace folioport::graphics::metafiles
