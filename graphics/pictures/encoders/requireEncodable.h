#pragma once

#include <algorithm>
#include <cstdint>
#include <initializer_list>
#include <string>

#include "interfaces/drawing/Picture.h"
#include "platform/object/Failure.h"

namespace folioport::graphics {

/// Throws unless the picture has one of `formats`, all of its bytes, and a size that the kind of file takes.
inline void requireEncodable(const Picture& picture, std::initializer_list<Picture::Format> formats,
                             std::int32_t longestSide, const std::string& kind) {
    if (std::min(picture.width, picture.height) <= 0 || std::max(picture.width, picture.height) > longestSide) {
        throw Failure(errorFileFormat, kind + " takes no picture of this size");
    }
    if (std::ranges::find(formats, picture.format) == formats.end() ||
        picture.bytes.size() < picture.rowSize() * picture.height) {
        throw Failure(E_INVALIDARG, "these pixels can't be written as " + kind);
    }
}

}  // namespace folioport::graphics
