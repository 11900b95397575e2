/*
 * Holds the geometric tests around flattening: whether a path's coordinates can be reckoned with,
 * whether a matrix keeps upright lines upright, and which part of a line a box contains.
 */
#include "graphics/raster/shapes/flatten.h"

#include "graphics/raster/PixelBox.h"

namespace folioport::graphics {

std::optional<Box> boundsInPixels(const Path& path, const Matrix& toPixels) {
    constexpr double largestCoordinate = 1e100;  // products of two are still numbers
    Point low{farthestPixel, farthestPixel}, high{-farthestPixel, -farthestPixel};
    for (const Point given : path.points()) {
        const Point point = toPixels(given);
        // Negated so that NaN is turned away too.
        if (!(std::abs(point.x) + std::abs(point.y) < largestCoordinate)) return std::nullopt;
        low = {std::min(low.x, point.x), std::min(low.y, point.y)};
        high = {std::max(high.x, point.x), std::max(high.y, point.y)};
    }
    return boundedBox(low, high);
}

bool keepsUpright(const Matrix& matrix) {
    // A turn by a right angle leaves rounding errors in place of the zeros.
    constexpr double negligible = 1e-9;
    const double along = std::abs(matrix.a) + std::abs(matrix.d), across = std::abs(matrix.b) + std::abs(matrix.c);
    // One of the two pairs must vanish beside the other; a matrix of zeros passes as well.
    return std::min(along, across) <= negligible * std::max(along, across);
}

std::optional<LinePart> partInside(Point from, Point to, const Box& box) {
    LinePart part;
    const auto keepBetween = [&part](double start, double way, double low, double high) {
        if (way == 0) return start >= low && start <= high;
        const double one = (low - start) / way, other = (high - start) / way;
        // Each axis narrows the part that the other left. From x = 10 to 0 in a box from 2 to 4,
        // the shares are 0.8 and 0.6; min and max put them in order.
        part = {std::max(part.from, std::min(one, other)), std::min(part.to, std::max(one, other))};
        return part.from <= part.to;
    };
    const bool meets = keepBetween(from.x, to.x - from.x, box.x, box.right()) &&
                       keepBetween(from.y, to.y - from.y, box.y, box.bottom());
    return meets ? std::optional(part) : std::nullopt;
}

}  // namespace folioport::graphics
