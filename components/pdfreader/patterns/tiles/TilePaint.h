#pragma once

#include "components/pdfreader/patterns/tiles/TileTexture.h"
#include "graphics/raster/pixels/SPattern.h"

namespace folioport::pdfreader {

/// A texture, repeated over the plane, as a paint.
class TilePaint final : public graphics::SPattern {
public:
    /// The texture must outlive it.
    TilePaint(const TileTexture& texture, const graphics::Matrix& pixelsToPattern);

    void colorsAt(std::int32_t x, std::int32_t y, std::span<graphics::Rgba> colors) const override;
    bool isUniform() const override { return false; }

private:
    const TileTexture& texture_;
    graphics::Matrix toTexels_;
};

}  // namespace folioport::pdfreader
