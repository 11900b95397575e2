/*
 * Copies each pixel to its upright place. turnUpright() shapes the target and picks the copy loop
 * for the pixel's size in bits; copyTurned() goes over the target's places and works out which
 * source pixel belongs there.
 */
#include "graphics/pictures/pixels/turnUpright.h"

#include <algorithm>
#include <cstring>

namespace folioport::graphics {

namespace {

template <int Bits>
void copyPixel(const char* sourceRow, std::size_t sourceX, char* row, std::size_t x) {
    if constexpr (Bits == 1) {
        // Bits are only added, so the target must start as zeros. From sourceX 10 to x 3, the
        // source's second byte moves left by 2, its top bit is kept and moves right by 3, to 0x10.
        row[x / 8] |= static_cast<char>((sourceRow[sourceX / 8] << sourceX % 8 & 0x80) >> x % 8);
    } else {
        std::memcpy(row + x * (Bits / 8), sourceRow + sourceX * (Bits / 8), Bits / 8);
    }
}

template <int Bits>
void copyTurned(const Picture& source, Orientation orientation, Picture& target) {
    const std::size_t width = target.width, height = target.height;
    const std::size_t sourceRowSize = source.rowSize(), rowSize = target.rowSize();
    // In narrow columns, so that the rows of a transposed source stay in the cache.
    constexpr std::size_t columnWidth = 128;
    for (std::size_t left = 0; left < width; left += columnWidth) {
        for (std::size_t y = 0; y < height; ++y) {
            char* row = &target.bytes[y * rowSize];
            for (std::size_t x = left; x < std::min(left + columnWidth, width); ++x) {
                std::size_t sourceX = orientation.flipsX ? width - 1 - x : x;
                std::size_t sourceY = orientation.flipsY ? height - 1 - y : y;
                // The flips are counted in the target's sides, so the swap has to come after them.
                // With `transposes` and `flipsX`, the upper left pixel comes from the source's
                // lower left.
                if (orientation.transposes) std::swap(sourceX, sourceY);
                copyPixel<Bits>(&source.bytes[sourceY * sourceRowSize], sourceX, row, x);
            }
        }
    }
}

}  // namespace

Picture turnUpright(const Picture& picture, Orientation orientation) {
    Picture turned{picture.format, picture.width, picture.height};
    if (orientation.transposes) std::swap(turned.width, turned.height);
    // Sized after the sides are swapped, and filled with zeros, which copyPixel<1>() needs.
    turned.bytes.resize(turned.rowSize() * turned.height);
    switch (picture.format) {
        case Picture::rgba: copyTurned<32>(picture, orientation, turned); break;
        case Picture::rgb: copyTurned<24>(picture, orientation, turned); break;
        case Picture::gray: copyTurned<8>(picture, orientation, turned); break;
        default: copyTurned<1>(picture, orientation, turned);
    }
    return turned;
}

}  // namespace folioport::graphics
