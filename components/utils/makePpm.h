#pragma once

#include <string>

#include "interfaces/IKwUncompressedVideoFrame.h"

namespace folioport::utils {

/// The frame as a PPM file of the binary kind (P6). Throws Failure for a frame that doesn't hold its size.
std::string makePpm(IKwUncompressedVideoFrame& frame);

}  // namespace folioport::utils
