#pragma once

#include <cstdint>
#include <string>

#include "graphics/pictures/Frame.h"
#include "graphics/pictures/Resolution.h"
#include "interfaces/drawing/Picture.h"

// Each function answers a whole file. It throws Failure (errorFileFormat) for a picture without pixels, and for one
// with a side that is longer than its format takes. Masks don't count.

namespace folioport::graphics {

inline constexpr std::int32_t longestJpegSide = 65500;
inline constexpr int usualJpegQuality = 90;

/// Takes `gray` and `rgb`; the quality goes from 1 to 100.
std::string encodeJpeg(const Picture& picture, int quality = usualJpegQuality, Resolution resolution = {});

std::string encodePng(const Frame& frame);

/// A metafile that draws the picture on white, without the header that makes it placeable.
std::string encodeWmf(const Frame& frame);

}  // namespace folioport::graphics
