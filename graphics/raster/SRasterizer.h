#pragma once

#include <memory>
#include <span>
#include <stop_token>
#include <vector>

#include "graphics/drawing/Workload.h"
#include "graphics/raster/SState.h"
#include "graphics/raster/glyphs/SGlyphImage.h"
#include "graphics/raster/shapes/SPath.h"
#include "interfaces/drawing/Picture.h"

namespace folioport::graphics {

class SFont;

/// Paints paths, glyphs and pictures into one bitmap, under a stack of states. One thread uses it at a time.
///
/// y grows downwards, and the pixel (x, y) is the square from there to (x + 1, y + 1). With anti-aliasing a pixel gets
/// the share of it that a shape covers; without, every pixel that the shape touches is set. A shape with a coordinate
/// that is no number is skipped, with RasterBadPath. Only a lack of memory for its own buffers throws, and the
/// workload when it is too much.
class SRasterizer {
public:
    /// The bitmap must outlive the rasteriser. Both paints are black at first.
    SRasterizer(SBitmap& target, bool antialias, const SScreenParams& screen = {});
    SRasterizer(SBitmap& target, bool antialias, std::shared_ptr<const SScreen> screen);
    ~SRasterizer();

    bool vectorAntialias() const { return antialias_; }
    void setVectorAntialias(bool antialias) { antialias_ = antialias; }
    /// After a stop request every shape and picture ends at the row that it has reached.
    void setStopToken(std::stop_token stop);
    /// Counts all painting from now on.
    void setWorkload(const Workload& work);
    /// The box around all that was painted since the last reset.
    const PixelBox& dirtyRect() const;
    void resetDirtyRect();
    /// How the box of the last drawing operation lay to the clip.
    ClipResult lastClipResult() const { return lastClipResult_; }

    const SState& state() const { return state_; }
    const std::shared_ptr<const SScreen>& halftone() const { return state_.halftone; }
    void pushState() { savedStates_.push_back(state_); }
    RasterResult popState();

    void setTransform(const Matrix& matrix) { state_.matrix = matrix; }
    void setStrokePaint(std::shared_ptr<const SPattern> paint) { state_.strokePaint = std::move(paint); }
    void setFillPaint(std::shared_ptr<const SPattern> paint) { state_.fillPaint = std::move(paint); }
    /// These keep a paint that is of the colour already.
    void setStrokeColor(Rgba color) { setColor(state_.strokePaint, color); }
    void setFillColor(Rgba color) { setColor(state_.fillPaint, color); }
    void setHalftone(std::shared_ptr<const SScreen> screen) { state_.halftone = std::move(screen); }
    void setBlendFn(SBlendFn blend) { state_.blendFn = blend; }
    void setStrokeOpacity(double opacity) { state_.strokeOpacity = opacity; }
    void setFillOpacity(double opacity) { state_.fillOpacity = opacity; }
    void setLineStyle(LineStyle style) { state_.line = std::move(style); }
    void setStrokeWidth(double width) { state_.line.width = width; }
    void setMinimumStrokeWidth(double pixels) { state_.line.minimumWidth = pixels; }
    void setCapStyle(SLineCap cap) { state_.line.cap = cap; }
    void setJoinStyle(SLineJoin join) { state_.line.join = join; }
    void setMiterCutoff(double limit) { state_.line.miterLimit = limit; }
    void setCurveTolerance(double flatness) { state_.flatness = flatness > 1 ? flatness : 1; }
    void setDashPattern(std::span<const double> lengths, double phase) { state_.line.setDashes(lengths, phase); }
    void setStrokeSnap(bool snap) { state_.line.snap = snap; }
    /// An empty pointer ends the mask. The bitmap lies at (x, y) of the target, and `outside` holds around it.
    RasterResult installSoftMask(std::shared_ptr<const SBitmap> mask, std::int32_t x = 0, std::int32_t y = 0,
                                 std::uint8_t outside = 0);
    /// Makes the target a group that isn't isolated, and lies at (x, y) of the backdrop, which must outlive it.
    void setGroupBackdrop(const SBitmap& backdrop, std::int32_t x, std::int32_t y,
                          const GroupBackdrop* outer = nullptr) {
        state_.groupBackdrop = {&backdrop, x, y, outer};
    }

    /// Two corners, in pixels.
    void resetClipRect(double x0, double y0, double x1, double y1);
    void intersectClipRect(double x0, double y0, double x1, double y1);
    /// An empty path hides all, and so does one that is skipped.
    RasterResult intersectClipPath(const Path& path, FillRule rule);
    /// Brings back a clip that state() gave.
    void setClip(const SClip& clip);

    /// Sets every pixel, and its alpha to the colour's, whatever the state says.
    void erase(Rgba color);
    RasterResult drawFill(const Path& path, FillRule rule);
    RasterResult paintPathArea(const Path& path, FillRule rule, const SPattern& paint, double opacity);
    /// Never anti-aliased, so that doing it again undoes it.
    RasterResult drawXorFill(const Path& path, FillRule rule);
    RasterResult drawStroke(const Path& path);
    /// The area that drawStroke() paints, in user space, to fill by the non-zero rule. Without `flatten` the dashes
    /// don't count.
    SPath outlineStroke(const Path& path, bool flatten = true);

    /// The origin (x, y) is in user space; the fill paint paints.
    RasterResult drawGlyphCode(double x, double y, std::uint32_t code, const SFont& font);
    RasterResult drawGlyphImageAt(double x, double y, const SGlyphImage& glyph);
    /// The origin is the top left corner of this pixel.
    void blitGlyphImage(std::int32_t x, std::int32_t y, const SGlyphImage& glyph);

    /// `matrix` leads from the square between (0, 0) and (1, 1), whose top row is the picture's first, to pixels; the
    /// state's doesn't count. The edges of an upright picture round to the nearest pixel boundary, with at least one
    /// pixel between them. Any other covers every pixel that it touches, so that the strips of a larger one leave no
    /// seam. The first takes a `stencil`, the second any other format but `file`.
    RasterResult drawMaskImage(const Picture& stencil, const Matrix& matrix);
    RasterResult drawColorImage(const Picture& picture, const Matrix& matrix);

    /// Paints a part of a group's bitmap, which has the target's mode. One that is `nonIsolated` began as a copy of
    /// the target, which is taken out of its colours again.
    RasterResult compositeBitmap(const SBitmap& source, std::int32_t xSource, std::int32_t ySource, std::int32_t x,
                                 std::int32_t y, std::int32_t width, std::int32_t height, bool noClip,
                                 bool nonIsolated);
    /// Lays the target on the colour, so that it is opaque.
    void flattenOntoBackground(Rgba background);
    /// Copies colours from a bitmap of the target's mode and makes their alpha 0, whatever the state says.
    RasterResult copyRegionClear(const SBitmap& source, std::int32_t xSource, std::int32_t ySource, std::int32_t x,
                                 std::int32_t y, std::int32_t width, std::int32_t height);

private:
    struct Tools;

    static void setColor(std::shared_ptr<const SPattern>& paint, Rgba color);
    double tolerance() const;
    /// Also keeps how the box lies to the clip.
    PixelBox visiblePartOf(const PixelBox& box);
    /// Through the pipe as it is prepared.
    RasterResult fill(const Path& path, const Matrix& toPixels, FillRule rule, bool antialias);
    RasterResult drawImage(const Picture& picture, const Matrix& matrix, const SPattern* paint);

    SBitmap& target_;
    bool antialias_;
    SState state_;
    std::vector<SState> savedStates_;
    ClipResult lastClipResult_ = ClipOutside;
    std::unique_ptr<Tools> tools_;  // they keep their buffers from one operation to the next
};

}  // namespace folioport::graphics
