/*
 * Computes the covered share of the outermost columns and of each row, and hands out rows as spans
 * whose coverage bytes are shared by all rows of equal height.
 */
#pragma once

#include <vector>

#include "graphics/raster/Span.h"
#include "graphics/raster/pixels/bytes.h"

namespace folioport::graphics {

/// Hands `take` the anti-aliased spans of an upright rectangle, which needs no scanner. It lies within a bitmap.
template <class Take>
void coverRectangle(const Box& rectangle, std::vector<std::uint8_t>& coverage, Take&& take) {
    constexpr std::int32_t narrow = 16;  // such a row is cheaper as one span
    const PixelBox box = PixelBox::coveredBy(rectangle);
    if (box.isEmpty()) return;
    const auto shareOf = [](std::int32_t pixel, double from, double to) {
        return std::min<double>(pixel + 1, to) - std::max<double>(pixel, from);
    };
    // In a box one pixel wide both shares are of the same pixel and equal: from 2.25 to 2.75 each
    // is 0.5.
    const double left = shareOf(box.left, rectangle.x, rectangle.right());
    const double right = shareOf(box.right - 1, rectangle.x, rectangle.right());
    double coveredHeight = -1;
    for (std::int32_t y = box.top; y < box.bottom; ++y) {
        const double height = shareOf(y, rectangle.y, rectangle.bottom());
        // The spans point into `coverage`, so `take` must be done with them before a row of
        // another height rewrites it.
        if (height != coveredHeight) {
            coveredHeight = height;
            coverage.assign(box.width(), byteOfShare(height));
            coverage.front() = byteOfShare(height * left);
            coverage.back() = byteOfShare(height * right);
        }
        const Span row{box.left, y, box.width(), coverage.data()};
        // A row of partial height needs its bytes throughout; in a full one only the two end
        // pixels do, and the middle goes without.
        if (height < 1 || row.length <= narrow) {
            take(row);
            continue;
        }
        take(row.part(box.left, box.left + 1));
        take(Span{box.left + 1, y, row.length - 2});
        take(row.part(box.right - 1, box.right));
    }
}

}  // namespace folioport::graphics
