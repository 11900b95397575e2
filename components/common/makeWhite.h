#pragma once

#include <algorithm>

#include "components/common/requireSuccess.h"
#include "interfaces/IKwUncompressedVideoFrame.h"

namespace folioport::common {

/// Makes the frame white paper for the painter, of less than 500 million pixels. Throws Failure without memory for
/// them.
inline void makeWhite(IKwUncompressedVideoFrame& frame, std::int32_t width, std::int32_t height) {
    constexpr std::int32_t pixelSize = 4;
    frame.SetColorSpace(IKwUncompressedVideoFrame::bgra);
    frame.SetWidth(width);
    frame.SetHeight(height);
    frame.SetStride(0, pixelSize * width);
    requireSuccess(frame.SetDataSize(pixelSize * width * height), frame, "not enough memory");
    std::ranges::fill(frame.Buffer(), 255);
}

}  // namespace folioport::common
