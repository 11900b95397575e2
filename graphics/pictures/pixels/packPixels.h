#pragma once

#include <cstdint>
#include <optional>
#include <stop_token>

#include "graphics/pictures/Frame.h"
#include "interfaces/drawing/Picture.h"

namespace folioport::graphics {

/// Pixels of four bytes that lie elsewhere: rows from the top, without gaps.
struct PixelView {
    enum Order { rgba, bgra };

    Order order;
    std::int32_t width;
    std::int32_t height;
    const std::uint8_t* pixels;
};

/// The first of `bilevel`, `gray`, `rgb` and `rgba` that loses nothing of the pixels.
Picture::Format narrowestFormat(const PixelView& view);

/// Colours become gray by their luminosity, and black or white by whichever is nearer; only `rgba` keeps alpha.
/// Throws Cancelled after a stop request.
Picture packPixels(const PixelView& view, Picture::Format format, const std::stop_token& stop = {});

/// In the narrowest format.
Picture packPixels(const Frame& frame, const std::stop_token& stop = {});

/// The pixels of an `rgb` or `gray` picture in the narrowest format; nothing when they have that already.
std::optional<Picture> narrowed(const Picture& picture);

}  // namespace folioport::graphics
