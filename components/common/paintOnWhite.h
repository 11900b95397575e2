#pragma once

#include <cstdint>
#include <functional>
#include <stop_token>

#include "graphics/pictures/Resolution.h"
#include "interfaces/IKwDocumentRenderer.h"
#include "interfaces/IKwUncompressedVideoFrame.h"

namespace folioport::common {

/// The pixels that a page is to fill.
struct PageRaster {
    std::int32_t width;
    std::int32_t height;
    graphics::Resolution resolution;
    bool keepsAlpha = false;
};

/// A new frame with what `draw` puts on a page of white paper; with `keepsAlpha` that white is transparent. Throws
/// Failure.
Ref<IKwUncompressedVideoFrame> paintOnWhite(std::int32_t width, std::int32_t height,
                                            const std::function<void(IKwRenderer&)>& draw, bool keepsAlpha = false);
/// The same with a recorded page. Throws Failure or Cancelled.
Ref<IKwUncompressedVideoFrame> paintOnWhite(IKwDocumentRenderer& pages, std::int32_t page, const PageRaster& raster,
                                            const std::stop_token& stop = {});

}  // namespace folioport::common
