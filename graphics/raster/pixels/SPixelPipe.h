#pragma once

#include <vector>

#include "graphics/drawing/Workload.h"
#include "graphics/raster/SState.h"

namespace folioport::graphics {

/// Lays colours over a bitmap, a span at a time: through clip and soft mask, with opacity, blend mode and halftone.
/// Each of these is one loop over the span, and costs nothing when it isn't in force.
class SPixelPipe {
public:
    explicit SPixelPipe(SBitmap& target);
    void setWorkload(const Workload& work) { work_ = work; }

    /// State and paint must stay as they are while spans are painted. Without a paint each span brings its colours.
    void prepare(const SState& state, const SPattern* paint, double opacity);
    void paint(const Span& span);
    /// Rows of coverage, as a glyph has them. The box lies within the target.
    void paint(const PixelBox& box, const std::uint8_t* coverage, std::size_t rowSize);
    /// `opaque` promises that the colours' alpha is 255.
    void paint(const Span& span, const Rgba* colors, bool opaque);

    const PixelBox& dirtyRect() const { return dirty_; }
    void setDirtyRect(const PixelBox& box) { dirty_ = box; }
    /// Of all that lies under the target; 0 where that is no group, or an isolated one. They hold until it paints.
    const std::uint8_t* backdropAlphas(const Span& span);

private:
    void paintClipped(const Span& span);
    void compose(const Span& span, const Rgba* colors, bool opaque);
    const std::uint8_t* sourceAlphas(const Span& span, const Rgba* translucentColors);
    const std::uint8_t* softMaskOf(const Span& span);
    const Rgba* blended(const Span& span, const Rgba* colors);
    const std::uint8_t* addAlphas(const Span& span, const std::uint8_t* alphas);
    void mix(const Span& span, const Rgba* colors, const std::uint8_t* shares);

    SBitmap& target_;
    Workload work_;
    PixelBox dirty_;

    const SState* state_ = nullptr;
    const SPattern* varyingPaint_ = nullptr;
    Rgba color_;  // of a uniform paint
    std::uint8_t opacity_ = 0;
    bool hides_ = false;  // what is covered whole takes the paint's colour
    bool plain_ = false;  // coverage alone tells how much of the colour a pixel gets
    double costOfPixel_ = 0;

    // Rows as wide as the target.
    std::vector<std::uint8_t> clipped_, alphas_, spare_;
    std::vector<Rgba> colors_, blends_;
};

}  // namespace folioport::graphics
