#pragma once

#include <cstdint>
#include <stop_token>
#include <string_view>

#include "graphics/pictures/Frame.h"
#include "interfaces/drawing/Picture.h"

namespace folioport::graphics {

/// A size in pixels, at most which a picture is wanted; 0 for any.
struct WantedSize {
    std::int32_t width = 0;
    std::int32_t height = 0;

    bool operator==(const WantedSize&) const = default;
};

/// Decodes a JPEG, PNG, GIF, TIFF or BMP file; of several pictures in it the first, and as it is stored, whatever its
/// orientation. A picture that is larger than wanted is reduced while it is read, its width and its height each for
/// itself, so that memory follows the wanted size. No frame has more than 100 million pixels.
///
/// Throws Failure (errorFileFormat) for any other file, a damaged one, and one with more than 250 million pixels,
/// before memory is taken for them; of a GIF and an interlaced PNG 100 million are too many. A JPEG that breaks off
/// shows as far as it goes, but a large one that has next to no data fails. Throws Cancelled after a stop request.
Frame decodePicture(std::string_view bytes, WantedSize wanted = {}, std::stop_token stop = {});

/// The same in the narrowest format, for which most JPEG files need no frame.
Picture decodePixels(std::string_view bytes, WantedSize wanted = {}, const std::stop_token& stop = {});

/// A TGA file has no signature, so the caller must know that it is one. Fails as decodePicture() does.
Frame decodeTga(std::string_view bytes, const std::stop_token& stop = {});

}  // namespace folioport::graphics
