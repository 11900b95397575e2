#pragma once

#include <memory>
#include <string>

#include "graphics/drawing/geometry.h"
#include "interfaces/IKwUncompressedVideoFrame.h"
#include "interfaces/drawing/Gradient.h"
#include "interfaces/drawing/Picture.h"

namespace folioport::graphics {

/// A picture that keeps the bytes of a JPEG, PNG, GIF, TIFF or BMP file; empty for any other file.
std::shared_ptr<const Picture> pictureOfFile(std::string bytes);

/// The frame's pixels as `rgb`, or as `rgba` when `withAlpha` is set and they aren't all opaque. Empty for a frame
/// without pixels, or with a buffer that is too small for them.
std::shared_ptr<const Picture> pictureOfFrame(IKwUncompressedVideoFrame& frame, bool withAlpha);

/// What a gradient shows in an area of the page, at 200 dpi; a very large area gets less.
std::shared_ptr<const Picture> pictureOfGradient(const Gradient& gradient, const Matrix& toPage, const Box& area);

inline std::int64_t pixelCountOf(const Picture& picture) { return std::int64_t{picture.width} * picture.height; }

/// Whether a picture and its mask have all their bytes.
bool isSound(const Picture& picture);

}  // namespace folioport::graphics
