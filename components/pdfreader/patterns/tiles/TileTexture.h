#pragma once

#include <stop_token>
#include <vector>

#include "components/pdfreader/patterns/tiles/TileGrid.h"
#include "graphics/raster/pixels/SBitmap.h"

namespace folioport::pdfreader {

/// One period of a tiling pattern. Each texel holds the average of the pixel-sized square that ends with it, so a pixel
/// takes one look-up, and a cell smaller than a pixel is its average colour.
class TileTexture {
public:
    /// The bitmap has the size that the grid gives the cell, and an alpha plane. Throws Cancelled after a stop.
    TileTexture(const TileGrid& grid, const graphics::SBitmap& cell, const std::stop_token& stop);

    const TileGrid& grid() const { return grid_; }
    std::size_t bytes() const { return sizeof *this + std::span(texels_).size_bytes(); }
    /// Within the period; not premultiplied.
    graphics::Rgba at(std::int32_t x, std::int32_t y) const {
        return x < width_ && y < height_ ? texels_[indexOf(x, y)] : graphics::Rgba{0, 0, 0, 0};
    }

private:
    std::size_t indexOf(std::int32_t x, std::int32_t y) const { return static_cast<std::size_t>(y) * width_ + x; }
    void fold(const graphics::SBitmap& cell, const std::stop_token& stop);
    void average(const std::stop_token& stop);

    TileGrid grid_;
    std::int32_t width_, height_;  // without the gap between cells
    std::vector<graphics::Rgba> texels_;
};

}  // namespace folioport::pdfreader
