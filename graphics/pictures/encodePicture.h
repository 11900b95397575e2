#pragma once

#include <string>

#include "graphics/pictures/Frame.h"

namespace folioport::graphics {

std::string encodePng(const Frame& frame);

/// A metafile that draws the picture on white, without the header that makes it placeable. Throws Failure
/// (errorFileFormat) for a picture with more than 32767 pixels in one direction.
std::string encodeWmf(const Frame& frame);

}  // namespace folioport::graphics
