#pragma once

#include <optional>
#include <vector>

#include "components/pdfreader/streams/Stream.h"

namespace folioport::pdfreader::jpx {

/// Where the samples of one colour, or of the opacity, come from.
struct Channel {
    std::uint32_t component = 0;
    std::vector<std::uint8_t> palette;  // empty when the component holds the samples itself
};

/// What the boxes of a JPEG 2000 file and the first segment of its code stream tell.
struct Layout {
    std::size_t codeStreamStart = 0;
    std::int32_t left = 0;
    std::int32_t top = 0;
    std::int32_t width = 0;
    std::int32_t height = 0;
    std::int64_t tiles = 0;
    std::int64_t tileWidth = 0;
    std::int64_t tileHeight = 0;
    std::uint32_t components = 0;
    std::vector<Channel> colors;  // in their order
    std::optional<Channel> opacity;
    bool isYcc = false;

    ImageParameters parameters() const { return {width, height, static_cast<std::int32_t>(colors.size()), 8}; }
};

/// Takes a file or a bare code stream. With `holdsIndexes` the first component is the only colour, without a palette.
std::optional<Layout> readLayout(Stream& source, bool holdsIndexes);

/// A sample of so many bits without a sign, brought to 8 bits.
inline std::uint8_t eightBitsOf(std::uint32_t sample, int bits) {
    return bits >= 8 ? sample >> (bits - 8) : sample * 255 / ((1 << bits) - 1);
}

}  // namespace folioport::pdfreader::jpx
