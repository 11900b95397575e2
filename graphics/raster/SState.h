#pragma once

#include <memory>

#include "graphics/raster/pixels/SBitmap.h"
#include "graphics/raster/pixels/SPattern.h"
#include "graphics/raster/pixels/SScreen.h"
#include "graphics/raster/pixels/blendFunctions.h"
#include "graphics/raster/shapes/LineStyle.h"
#include "graphics/raster/shapes/SClip.h"

namespace folioport::graphics {

/// Gray pixels that the alpha of all painting is multiplied by.
struct SoftMask {
    std::shared_ptr<const SBitmap> bitmap;  // ModeMono8; none masks nothing
    std::int32_t x = 0;                     // the place of its first pixel in the target
    std::int32_t y = 0;
    std::uint8_t outside = 0;  // the value wherever the bitmap doesn't reach
};

/// What lies under a group that isn't isolated.
struct GroupBackdrop {
    const SBitmap* bitmap = nullptr;
    std::int32_t x = 0;  // the place of the group's first pixel in it
    std::int32_t y = 0;
    const GroupBackdrop* outer = nullptr;  // what lies under that bitmap in turn
};

/// All that governs an operation of the rasteriser. A copy shares whatever is large.
struct SState {
    Matrix matrix;  // from user space to pixels
    std::shared_ptr<const SPattern> strokePaint;
    std::shared_ptr<const SPattern> fillPaint;
    std::shared_ptr<const SScreen> halftone;
    SBlendFn blendFn = nullptr;
    double strokeOpacity = 1;
    double fillOpacity = 1;  // of everything but strokes
    LineStyle line;
    double flatness = 1;  // a factor of the distance that lines may keep from their curve
    SClip clip;
    SoftMask softMask;
    GroupBackdrop groupBackdrop;
};

}  // namespace folioport::graphics
