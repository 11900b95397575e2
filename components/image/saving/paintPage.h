#pragma once

#include <cstdint>
#include <memory>
#include <stop_token>

#include "graphics/pictures/Resolution.h"
#include "interfaces/IKwDocumentRenderer.h"
#include "platform/memory/RoomForPixels.h"

namespace folioport::image {

/// What a kind of file can hold.
struct PixelLimits {
    std::int32_t longestSide;
    Picture::Format narrowest;
    Picture::Format widest;
};

struct PaintedPage {
    Picture picture;
    graphics::Resolution resolution;
    std::unique_ptr<const RoomForPixels> room;
};

/// Paints a page on white, at 96 dpi or with the pixels of the picture that it is; with fewer where those would be too
/// many. Such a picture stays transparent where the limits allow it. The format is the narrowest that the page and the
/// limits allow. Throws Cancelled, or a Failure with the page's number.
PaintedPage paintPage(IKwDocumentRenderer& pages, std::int32_t page, const PixelLimits& limits, std::stop_token stop);

}  // namespace folioport::image
