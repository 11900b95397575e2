/*
 * Sets the rasteriser's clip and keeps each scanned result, so that apply() only has to intersect
 * the clips below the nearest ancestor it knows.
 */
#include "graphics/raster/ClipCache.h"

#include <ranges>

namespace folioport::graphics {

void ClipCache::setPageMatrix(const Matrix& toPixels) {
    toPixels_ = toPixels;
    // The kept clips were scanned with the former matrix.
    forget();
    apply(nullptr);
}

void ClipCache::apply(const std::shared_ptr<const Clip>& clip) {
    if (clip == applied_) return;
    std::vector<std::shared_ptr<const Clip>> unknown;
    std::shared_ptr<const Clip> known = clip;
    for (; known && !scanned_.contains(known); known = known->parent) unknown.push_back(known);

    rasterizer_.setClip(known ? scanned_.at(known) : page_);
    rasterizer_.setTransform(toPixels_);
    // From the outermost inwards: what is kept for a clip includes all its parents.
    for (const std::shared_ptr<const Clip>& node : unknown | std::views::reverse) {
        rasterizer_.intersectClipPath(node->path, node->rule);
        keep(node);
    }
    applied_ = clip;
}

void ClipCache::keep(const std::shared_ptr<const Clip>& clip) {
    // Emptying the cache does no harm amid apply(), as the rasteriser holds the current clip
    // itself.
    if (bytes_ > capacity || scanned_.size() >= mostClips) forget();
    const SClip& scanned = rasterizer_.state().clip;
    bytes_ += clip->path.points().size_bytes() + scanned.byteSize();
    scanned_.emplace(clip, scanned);
}

void ClipCache::forget() {
    scanned_.clear();
    bytes_ = 0;
}

}  // namespace folioport::graphics
