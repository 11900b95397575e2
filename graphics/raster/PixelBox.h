#pragma once

#include <cstdint>

#include "graphics/drawing/geometry.h"

namespace folioport::graphics {

/// Beyond any bitmap, yet the distance of two such places fits an integer.
inline constexpr double farthestPixel = 1 << 29;

/// What is far outside of any bitmap, or no number, stays far outside.
inline double boundedCoordinate(double coordinate) {
    return coordinate > -farthestPixel ? std::min(coordinate, farthestPixel) : -farthestPixel;
}

/// The box between two corners; one that lies very far away doesn't swallow the other's digits.
inline Box boundedBox(Point one, Point other) {
    return Box::between({boundedCoordinate(one.x), boundedCoordinate(one.y)},
                        {boundedCoordinate(other.x), boundedCoordinate(other.y)});
}

inline Box grown(const Box& box, double margin) {
    return {box.x - margin, box.y - margin, box.width + 2 * margin, box.height + 2 * margin};
}

/// The pixel that a coordinate lies in.
inline std::int32_t pixelAt(double coordinate) {
    const double bounded = boundedCoordinate(coordinate);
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

    /// All pixels that the box covers a part of; what rounding errors add doesn't count.
    static PixelBox coveredBy(const Box& box) {
        constexpr double slack = 0.001;
        if (box.isEmpty()) return {};
        return {pixelAt(box.x + slack), pixelAt(box.y + slack), pixelAt(box.right() - slack) + 1,
                pixelAt(box.bottom() - slack) + 1};
    }

    bool operator==(const PixelBox&) const = default;
    std::int32_t width() const { return right - left; }
    std::int32_t height() const { return bottom - top; }
    bool isEmpty() const { return right <= left || bottom <= top; }
    PixelBox intersection(const PixelBox& other) const {
        return {std::max(left, other.left), std::max(top, other.top), std::min(right, other.right),
                std::min(bottom, other.bottom)};
    }
    /// `other` isn't empty.
    PixelBox united(const PixelBox& other) const {
        if (isEmpty()) return other;
        return {std::min(left, other.left), std::min(top, other.top), std::max(right, other.right),
                std::max(bottom, other.bottom)};
    }
    Box area() const { return {1.0 * left, 1.0 * top, 1.0 * width(), 1.0 * height()}; }
};

}  // namespace folioport::graphics
