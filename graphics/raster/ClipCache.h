#pragma once

#include <unordered_map>

#include "graphics/drawing/Clip.h"
#include "graphics/raster/SRasterizer.h"

namespace folioport::graphics {

/// Gives a rasteriser the clips of a page. Each is scanned once, however often the page comes back to it.
class ClipCache {
public:
    /// `page` is the clip around all others; the rasteriser has it at first.
    ClipCache(SRasterizer& rasterizer, const SClip& page) : rasterizer_(rasterizer), page_(page) {}

    /// Forgets all clips, which lie elsewhere from now on.
    void setPageMatrix(const Matrix& toPixels);
    /// May change the rasteriser's transform.
    void apply(const std::shared_ptr<const Clip>& clip);

private:
    static constexpr std::size_t capacity = 32 << 20;  // bytes
    static constexpr std::size_t mostClips = 4096;

    void keep(const std::shared_ptr<const Clip>& clip);
    void forget();

    SRasterizer& rasterizer_;
    SClip page_;
    Matrix toPixels_;
    std::shared_ptr<const Clip> applied_;
    std::unordered_map<std::shared_ptr<const Clip>, SClip> scanned_;
    std::size_t bytes_ = 0;
};

}  // namespace folioport::graphics
