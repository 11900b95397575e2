#pragma once

#include <cstdint>
#include <vector>

namespace folioport::graphics {

/// A decoded picture: rows from the top, each pixel as red, green, blue and alpha. Alpha 255 is opaque; the colours
/// aren't multiplied with it.
struct Frame {
    std::int32_t width = 0;
    std::int32_t height = 0;
    std::vector<std::uint8_t> pixels;
};

}  // namespace folioport::graphics
