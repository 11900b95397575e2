#pragma once

#include "graphics/raster/PixelBox.h"

namespace folioport::graphics {

/// Neighbouring pixels of one row, with the share of each that a shape covers.
struct Span {
    std::int32_t x = 0;
    std::int32_t y = 0;
    std::int32_t length = 0;
    const std::uint8_t* coverage = nullptr;  // null when all are covered whole

    std::int32_t end() const { return x + length; }
    PixelBox box() const { return {x, y, end(), y + 1}; }
    /// What lies between two columns of it; the length is 0 or less when nothing does.
    Span part(std::int32_t from, std::int32_t to) const {
        const std::int32_t start = std::max(from, x), stop = std::min(to, end());
        return {start, y, stop - start, coverage && start < stop ? coverage + (start - x) : nullptr};
    }
};

}  // namespace folioport::graphics
