#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <stop_token>
#include <string>
#include <vector>

#include "interfaces/drawing/Picture.h"

namespace folioport::graphics {

/// A picture with few colours: each pixel is the position of its colour in the palette.
struct IndexedPicture {
    using Color = std::array<std::uint8_t, 4>;  // red, green, blue, alpha
    static constexpr std::size_t mostColors = 256;

    std::vector<Color> palette;
    std::string pixels;
};

/// Takes `gray`, `rgb` and `rgba`. Nothing for a picture with too many colours.
std::optional<IndexedPicture> indexExactly(const Picture& picture);

/// Takes `rgb`, and makes the palette that suits it. Black and white stay what they are. Throws Cancelled after a stop
/// request.
IndexedPicture reduceColors(const Picture& picture, const std::stop_token& stop);

}  // namespace folioport::graphics
