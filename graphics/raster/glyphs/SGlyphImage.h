#pragma once

#include <cstddef>
#include <cstdint>

namespace folioport::graphics {

/// A view of a glyph's pixels. Its left column lies x pixels left of the glyph's origin, its top row y pixels above it.
struct SGlyphImage {
    int x = 0;
    int y = 0;
    int w = 0;
    int h = 0;
    bool antialiased = true;             // a byte of coverage for each pixel; else a bit, the highest first
    const std::uint8_t* data = nullptr;  // rows without gaps

    std::size_t rowSize() const { return antialiased ? w : (w + 7) / 8; }
};

}  // namespace folioport::graphics
