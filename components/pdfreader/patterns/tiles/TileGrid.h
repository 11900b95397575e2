#pragma once

#include "components/pdfreader/patterns/GrPattern.h"

namespace folioport::pdfreader {

/// How a tiling pattern is laid on texels, which are finer than pixels and upright in the pattern's space. Each step is
/// a whole number of them, so one period serves for all, wherever it falls among the pixels.
struct TileGrid {
    struct Axis {
        double origin = 0;      // of the cell's box, in the pattern's space
        double step = 1;        // in the pattern's space
        double resolution = 1;  // texels for one unit of that space
        std::int32_t cell = 1;  // the texels of the box
        std::int32_t period = 1;

        auto operator<=>(const Axis&) const = default;
    };

    /// The matrix has an inverse, and the pattern's box isn't empty.
    static TileGrid of(const GrTilingPattern& pattern, const graphics::Matrix& toPixels);

    /// From the pattern's space to the bitmap that the cell is painted on.
    graphics::Matrix toCellBitmap() const {
        return graphics::Matrix::translation(-x.origin, -y.origin)
            .then(graphics::Matrix::scaling(x.resolution, y.resolution));
    }
    auto operator<=>(const TileGrid&) const = default;

    Axis x, y;
    std::int32_t texelsAcrossPixel = 1;
};

}  // namespace folioport::pdfreader
