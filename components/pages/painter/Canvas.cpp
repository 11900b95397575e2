#include "components/pages/painter/Canvas.h"

#include "graphics/drawing/runOutline.h"
#include "graphics/raster/glyphs/fillGlyph.h"
#include "graphics/raster/images/PictureCache.h"
#include "graphics/raster/shapes/flatten.h"
#include "platform/object/Failure.h"

namespace folioport::pages {

using namespace graphics;

namespace {

SBitmap bitmapOver(const Ref<IKwUncompressedVideoFrame>& frame, bool keepsAlpha) {
    constexpr std::int32_t withoutRowOrder = 0x7FFFFFFF;
    if (!frame || ((frame->ColorSpace() ^ IKwUncompressedVideoFrame::bgra) & withoutRowOrder) != 0) {
        throw Failure(E_INVALIDARG, "the painter needs a frame of 32 bits a pixel");
    }
    const std::int32_t width = frame->Width(), height = frame->Height();
    const std::int64_t rowSize = bytesOfRow(ModeBGR32, std::max(width, 0));
    const std::int64_t stride = frame->Stride(0) != 0 ? frame->Stride(0) : rowSize;
    const std::span<std::uint8_t> buffer = frame->Buffer();
    if (width <= 0 || height <= 0 || stride < rowSize || rowSize > std::ssize(buffer) ||
        stride * (height - 1) + rowSize > std::ssize(buffer)) {
        throw Failure(E_INVALIDARG, "the frame to paint in has too few pixels");
    }
    SBitmap bitmap(width, height, ModeBGR32, buffer.data(), stride, keepsAlpha);
    if (bitmap.status() != RasterOk) throw std::bad_alloc();
    return bitmap;
}

/// An upright page has the pixels whose middle lies in it.
const SClip& clipToPage(SRasterizer& rasterizer, const Matrix& pagePlace) {
    constexpr Box unitSquare{0, 0, 1, 1};
    if (keepsUpright(pagePlace)) {
        const Box page = pagePlace.around(unitSquare);
        rasterizer.intersectClipRect(std::round(page.x), std::round(page.y), std::round(page.right()),
                                     std::round(page.bottom()));
    } else {
        rasterizer.setTransform(pagePlace);
        rasterizer.intersectClipPath(Path::rectangle(unitSquare), FillRule::nonZero);
    }
    return rasterizer.state().clip;
}

SLineCap capOf(const CPen& pen) {
    return pen.startCap == IKwRenderer::roundCap    ? CapRound
           : pen.startCap == IKwRenderer::squareCap ? CapProjecting
                                                    : CapButt;
}

SLineJoin joinOf(const CPen& pen) {
    return pen.join == IKwRenderer::roundJoin ? JoinRound : pen.join == IKwRenderer::bevelJoin ? JoinBevel : JoinMiter;
}

}  // namespace

Canvas::Canvas(Ref<IKwUncompressedVideoFrame> frame, const Matrix& pagePlace, bool keepsAlpha)
    : frame_(std::move(frame)),
      pagePlace_(pagePlace),
      bitmap_(bitmapOver(frame_, keepsAlpha)),
      rasterizer_(bitmap_, true),
      clips_(rasterizer_, clipToPage(rasterizer_, pagePlace)) {
    rasterizer_.setMinimumStrokeWidth(thinnestStroke);
}

Canvas::~Canvas() {
    if (!bitmap_.hasAlpha() || !hasItsBuffer()) return;
    for (std::int32_t y = 0; y < bitmap_.height(); ++y) {
        std::uint8_t* fourthByte = bitmap_.row(y) + 3;
        for (std::int32_t x = 0; x < bitmap_.width(); ++x, fourthByte += 4) *fourthByte = bitmap_.alphaRow(y)[x];
    }
}

Ref<IKwUncompressedVideoFrame> Canvas::wholeFrame() const {
    return !bitmap_.hasAlpha() && pagePlace_ == Matrix::onto(bitmap_.box().area()) ? frame_ : nullptr;
}

Point Canvas::pageInPixels() const {
    return {lengthOf({pagePlace_.a, pagePlace_.b}), lengthOf({pagePlace_.c, pagePlace_.d})};
}

void Canvas::setPageSize(Point size) {
    if (size == pageSize_) return;
    pageSize_ = size;
    toPixels_ = Matrix::scaling(1 / size.x, 1 / size.y).then(pagePlace_);
    clips_.setPageMatrix(toPixels_);
}

void Canvas::setLimits(const std::stop_token& stop, const Workload& work) {
    if (stop != stop_) rasterizer_.setStopToken(stop_ = stop);
    if (work != work_) rasterizer_.setWorkload(work_ = work);
}

void Canvas::fill(const Path& path, FillRule rule, const DrawingState& state) {
    placeBy(state);
    useBrush(state.brush);
    rasterizer_.drawFill(path, rule);
}

void Canvas::stroke(const Path& path, const DrawingState& state) {
    placeBy(state);
    usePen(state.pen);
    rasterizer_.drawStroke(path);
}

void Canvas::drawRun(const GlyphRun& run, const DrawingState& state) {
    if (run.paint != GlyphRun::stroke) fillGlyphs(run, state);
    if (run.paint != GlyphRun::fill) stroke(runOutline(run, state.font.size), state);
}

void Canvas::drawPicture(const std::shared_ptr<const Picture>& picture, const Box& box, const DrawingState& state) {
    const Matrix matrix = Matrix::onto(box).then(placeBy(state));
    useBrush(state.brush);
    if (picture->format == Picture::stencil) {
        rasterizer_.drawMaskImage(*picture, matrix);
    } else if (rasterizer_.state().clip.classifyRect(PixelBox::touchedBy(matrix.around({0, 0, 1, 1}))) != ClipOutside) {
        rasterizer_.drawColorImage(*PictureCache::ofProcess().pixelsOf(picture, matrix, stop_, work_), matrix);
    }
}

bool Canvas::hasItsBuffer() const { return frame_->Buffer().data() == bitmap_.row(0); }

/// Sets clip and transform, and answers the way from a command's coordinates to pixels.
const Matrix& Canvas::placeBy(const DrawingState& state) {
    if (!hasItsBuffer()) throw Failure(errorUnexpected, "the frame has got another buffer");
    clips_.apply(state.clip);
    rasterizer_.setTransform(state.transform.then(toPixels_));
    return rasterizer_.state().matrix;
}

void Canvas::useBrush(const CBrush& brush) {
    const SState& present = rasterizer_.state();
    rasterizer_.setFillOpacity(brush.rgba().alpha / 255.0);
    if (!brush.gradient()) return rasterizer_.setFillColor(Rgba::from(brush.color1, 255));
    if (!present.fillPaint->isUniform() && gradient_ == brush.lastGradient && gradientMatrix_ == present.matrix) return;
    gradient_ = brush.lastGradient;
    gradientMatrix_ = present.matrix;
    rasterizer_.setFillPaint(std::make_shared<SGradient>(*gradient_, gradientMatrix_));
}

void Canvas::usePen(const CPen& pen) {
    rasterizer_.setStrokeColor(Rgba::from(pen.color, 255));
    rasterizer_.setStrokeOpacity(pen.rgba().alpha / 255.0);
    rasterizer_.setStrokeWidth(pen.width());
    rasterizer_.setCapStyle(capOf(pen));
    rasterizer_.setJoinStyle(joinOf(pen));
    rasterizer_.setMiterCutoff(pen.miter());
    std::vector<double> dashes = pen.dashes();
    for (double& length : dashes) length *= millimetresPerPoint;
    rasterizer_.setDashPattern(dashes, pen.dashOffset * millimetresPerPoint);
}

void Canvas::fillGlyphs(const GlyphRun& run, const DrawingState& state) {
    const Matrix toPixels = placeBy(state);
    useBrush(state.brush);
    for (const Glyph& glyph : run.glyphs) {
        fillGlyph(rasterizer_, run.font, glyph.id,
                  {glyphMatrix(run, glyph, state.font.size).then(toPixels), run.embolden});
    }
}

}  // namespace folioport::pages
