#pragma once

#include <memory>
#include <vector>

#include "components/pdfreader/devices/raster/RasterLayer.h"

namespace folioport::pdfreader {

/// The page and the bitmaps that are open above it. With the soft masks in use they keep within a bound of memory.
class LayerStack {
public:
    RasterLayer& top() const { return *layers_.back(); }
    RasterLayer& page() const { return *layers_.front(); }

    /// Ends all layers.
    void beginPage(graphics::SBitmap bitmap, RasterLayer::Manner manner);
    /// Opens a layer, whose pixels are 0. `toPixels` leads from the pixels of the present top layer to its own.
    /// Null when there is no room.
    RasterLayer* push(std::int32_t width, std::int32_t height, const Matrix& toPixels, graphics::SColorMode mode,
                      bool withAlpha);
    /// The same for a box of the present top layer.
    RasterLayer* push(const graphics::PixelBox& place, graphics::SColorMode mode, bool withAlpha);
    std::unique_ptr<RasterLayer> pop();

    /// The mask counts against the bound while it lives.
    void count(graphics::SoftMask& mask);

private:
    static constexpr std::size_t capacity = 512 << 20;

    std::vector<std::unique_ptr<RasterLayer>> layers_;
    std::shared_ptr<std::size_t> usedBytes_ = std::make_shared<std::size_t>();
};

}  // namespace folioport::pdfreader
