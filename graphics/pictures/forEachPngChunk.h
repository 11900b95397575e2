#pragma once

#include <string_view>

#include "graphics/pictures/Numbers.h"

namespace folioport::graphics {

/// Calls `take(type, data)` for the chunks of a PNG file; the data of the last one may be cut.
template <class Take>
void forEachPngChunk(std::string_view file, Take&& take) {
    constexpr std::size_t signatureSize = 8, chunkFrame = 12;
    for (std::size_t position = signatureSize; position + 8 <= file.size();) {
        const std::uint32_t length = Numbers(file, false).four(position);
        take(file.substr(position + 4, 4), file.substr(position + 8, length));
        position += chunkFrame + length;
    }
}

}  // namespace folioport::graphics
