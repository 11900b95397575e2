#pragma once

#include "graphics/pictures/PictureInfo.h"
#include "graphics/pictures/encodePicture.h"

namespace folioport::graphics {

/// A file with the pixels of another one, turned as its `info` says: a JPEG stays one, anything else becomes a PNG.
std::string encodeUpright(const Picture& pixels, const PictureInfo& info, Resolution resolution = {},
                          const std::stop_token& stop = {});

}  // namespace folioport::graphics
