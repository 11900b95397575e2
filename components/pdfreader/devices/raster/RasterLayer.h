#pragma once

#include "components/pdfreader/content/GrState.h"
#include "components/pdfreader/text/ShownGlyph.h"
#include "graphics/raster/ClipCache.h"

namespace folioport::pdfreader {

/// A bitmap that is being painted, as graphics states ask for it: a page, a group, a mask, a glyph or a cell.
class RasterLayer {
public:
    struct Manner {
        bool antialiasShapes = true;
        bool antialiasGlyphs = true;
        bool snapStrokes = false;
        bool reverseVideo = false;
        std::shared_ptr<const graphics::SScreen> halftone;
        std::stop_token stop;
        graphics::Workload work;
        std::int32_t fineness = 1;  // how many of its pixels lie across one of the page
    };

    /// `toPixels` leads from device space to the bitmap. Throws when that has no pixels.
    RasterLayer(graphics::SBitmap bitmap, const Matrix& toPixels, Manner manner);
    RasterLayer(const RasterLayer&) = delete;
    RasterLayer& operator=(const RasterLayer&) = delete;

    graphics::SBitmap& bitmap() { return bitmap_; }
    graphics::SRasterizer& rasterizer() { return rasterizer_; }
    const Matrix& toPixels() const { return toPixels_; }
    const Manner& manner() const { return manner_; }
    /// The pixels that the state's clip may let through.
    graphics::PixelBox visibleBox(const GrState& state) const;

    void fillPath(const GrState& state, const GrPath& path, FillRule rule);
    void strokePath(const GrState& state, const GrPath& path);
    void fillGlyphs(const GrState& state, ShownGlyphs glyphs);
    /// Into the unit square of user space.
    void drawPicture(const GrState& state, const std::shared_ptr<const Picture>& picture);

    /// The rasteriser with the state's clip, mask, blend mode, matrix and fill.
    graphics::SRasterizer& readyToFill(const GrState& state);
    /// For a layer whose colours are only amounts.
    void endReverseVideo() { manner_.reverseVideo = false; }
    void setFineness(std::int32_t fineness) { manner_.fineness = fineness; }

    graphics::PixelBox place;  // of a group or mask, in the layer below

private:
    void placeBy(const GrState& state);
    graphics::Rgba colorOf(const GrPaint& paint) const;

    graphics::SBitmap bitmap_;
    graphics::SRasterizer rasterizer_;
    graphics::ClipCache clips_;
    Matrix toPixels_;
    Manner manner_;
    // What the rasteriser has.
    std::shared_ptr<const graphics::SoftMask> softMask_;
    std::shared_ptr<const Gradient> gradient_;
    std::shared_ptr<const GrDash> dash_;
};

}  // namespace folioport::pdfreader
