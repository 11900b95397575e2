#pragma once

#include <cstdint>
#include <stop_token>
#include <string>

#include "graphics/pictures/Frame.h"
#include "graphics/pictures/Resolution.h"
#include "interfaces/drawing/Picture.h"

// Each function answers a whole file. It throws Failure (errorFileFormat) for a picture without pixels, and for one
// with a side that is longer than its format takes, and Cancelled after a stop request. Masks don't count. TIFF files
// are written by TiffWriter.

namespace folioport::graphics {

inline constexpr std::int32_t longestJpegSide = 65500;
inline constexpr std::int32_t longestGifSide = 65535;
inline constexpr std::int32_t longestTgaSide = 65535;
inline constexpr std::int32_t longestPngSide = 0x7FFFFFFF;
inline constexpr std::int32_t longestTiffSide = 0x7FFFFFFF;
inline constexpr int usualJpegQuality = 90;

/// Takes `gray` and `rgb`; the quality goes from 1 to 100.
std::string encodeJpeg(const Picture& picture, int quality = usualJpegQuality, Resolution resolution = {},
                       const std::stop_token& stop = {});

/// Takes every format but `file` and `stencil`, and loses nothing.
std::string encodePng(const Picture& picture, Resolution resolution = {}, const std::stop_token& stop = {});
std::string encodePng(const Frame& frame);

/// Takes `gray` and `rgb`. Up to 256 colours are exact; more get a palette that is made for them.
std::string encodeGif(const Picture& picture, const std::stop_token& stop = {});

/// Takes `gray` and `rgb`.
std::string encodeTga(const Picture& picture, const std::stop_token& stop = {});

/// A metafile that draws the picture on white, without the header that makes it placeable.
std::string encodeWmf(const Frame& frame);

}  // namespace folioport::graphics
