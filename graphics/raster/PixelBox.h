#pragma once

#include <cstdint>

#include "graphics/drawing/geometry.h"

namespace folioport::graphics {

/// The pixel that a coordinate lies in. What is far outside of any bitmap, or no number, stays far outside.
inline std::int32_t pixelAt(double coordinate) {
    constexpr double farthest = 1 << 29;
    const double bounded = coordinate > -farthest ? std::min(coordinate, farthest) : -farthest;
    const auto whole = static_cast<std::int32_t>(bounded);
    return whole - (whole > bounded);
}

/// The pixels from `left` and `top` up to, but without, `right` and `bottom`.
struct PixelBox {
    std::int32_t left = 0;
    std::int32_t top = 0;
    std::int32_t right = 0;
    std::int32_t bottom = 0;

    /// All pixels that the box touches, if only with its border.
    static PixelBox touchedBy(const Box& box) {
        return {pixelAt(box.x), pixelAt(box.y), pixelAt(box.right()) + 1, pixelAt(box.bottom()) + 1};
    }

    bool operator==(const PixelBox&) const = default;
    std::int32_t width() const { return right - left; }
    std::int32_t height() const { return bottom - top; }
    bool isEmpty() const { return right <= left || bottom <= top; }
    PixelBox intersection(const PixelBox& other) const {
        return {std::max(left, other.left), std::max(top, other.top), std::min(right, other.right),
                std::min(bottom, other.bottom)};
    }
    PixelBox united(const PixelBox& other) const {
        if (isEmpty()) return other;
        return {std::min(left, other.left), std::min(top, other.top), std::max(right, other.right),
                std::max(bottom, other.bottom)};
    }
    /// Its area in coordinates, with a margin on every side.
    Box area(double margin = 0) const {
        return {left - margin, top - margin, width() + 2 * margin, height() + 2 * margin};
    }
};

}  // namespace folioport::graphics
