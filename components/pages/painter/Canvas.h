#pragma once

#include <stop_token>

#include "graphics/raster/ClipCache.h"
#include "interfaces/IKwUncompressedVideoFrame.h"

namespace folioport::pages {

/// A page's place in a frame: paints paths, runs and pictures there, as a drawing state asks for them.
class Canvas {
public:
    /// `pagePlace` leads from the unit square to the page's pixels. Throws Failure (E_INVALIDARG) for a frame that
    /// hasn't 32 bits for each of its pixels.
    Canvas(Ref<IKwUncompressedVideoFrame> frame, const graphics::Matrix& pagePlace, bool keepsAlpha = false);
    /// Gives the frame's pixels their alpha, if it keeps that.
    ~Canvas();

    /// Empty when the page is turned, or only a part of the frame, or when that keeps its alpha.
    Ref<IKwUncompressedVideoFrame> wholeFrame() const;
    /// The lengths of the page's sides.
    graphics::Point pageInPixels() const;
    /// In millimetres.
    void setPageSize(graphics::Point size);
    /// The stop ends the work on a single element, which is torn or throws Cancelled.
    void setLimits(const std::stop_token& stop, const graphics::Workload& work);

    void fill(const graphics::Path& path, graphics::FillRule rule, const graphics::DrawingState& state);
    void stroke(const graphics::Path& path, const graphics::DrawingState& state);
    void drawRun(const GlyphRun& run, const graphics::DrawingState& state);
    void drawPicture(const std::shared_ptr<const Picture>& picture, const graphics::Box& box,
                     const graphics::DrawingState& state);

private:
    /// Whether the frame has kept the buffer that is painted in.
    bool hasItsBuffer() const;
    const graphics::Matrix& placeBy(const graphics::DrawingState& state);
    void useBrush(const graphics::CBrush& brush);
    void usePen(const graphics::CPen& pen);
    void fillGlyphs(const GlyphRun& run, const graphics::DrawingState& state);

    Ref<IKwUncompressedVideoFrame> frame_;
    graphics::Matrix pagePlace_;
    graphics::SBitmap bitmap_;
    graphics::SRasterizer rasterizer_;
    graphics::ClipCache clips_;
    std::stop_token stop_;
    graphics::Workload work_;
    graphics::Point pageSize_;
    graphics::Matrix toPixels_;  // from the page

    // What the rasteriser's fill paint was made of, while it is a gradient.
    std::shared_ptr<const Gradient> gradient_;
    graphics::Matrix gradientMatrix_;
};

}  // namespace folioport::pages
