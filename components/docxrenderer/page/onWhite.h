#pragma once

#include "graphics/drawing/DrawingState.h"

namespace folioport::docxrenderer {

/// The opaque colour that one looks like on white paper.
inline graphics::Rgba onWhite(graphics::Rgba color) {
    const auto mixed = [&](int part) { return static_cast<std::uint8_t>(255 - (255 - part) * color.alpha / 255); };
    return {mixed(color.red), mixed(color.green), mixed(color.blue)};
}

}  // namespace folioport::docxrenderer
