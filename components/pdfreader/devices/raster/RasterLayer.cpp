/*
 * Paints shapes, glyphs and pictures into one bitmap by translating a graphics state into settings
 * of the rasteriser. Each drawing method first runs placeBy, directly or through readyToFill,
 * which sets clip, matrix, blend mode, flatness and soft mask, and then adds its own settings.
 * Soft mask, gradient and dash are remembered by pointer and handed over when the pointer changes,
 * so code that replaces them in the rasteriser directly goes unnoticed here.
 */
#include "components/pdfreader/devices/raster/RasterLayer.h"

#include "graphics/raster/glyphs/fillGlyph.h"
#include "graphics/raster/images/PictureCache.h"
#include "platform/object/Failure.h"

namespace folioport::pdfreader {

using namespace graphics;

// The order of the members matters: the rasteriser works on bitmap_ and the clips on the
// rasteriser, and `manner` is read before the last initialiser moves it away.
RasterLayer::RasterLayer(SBitmap bitmap, const Matrix& toPixels, Manner manner)
    : bitmap_(std::move(bitmap)),
      rasterizer_(bitmap_, manner.antialiasShapes, manner.halftone),
      clips_(rasterizer_, rasterizer_.state().clip),
      toPixels_(toPixels),
      manner_(std::move(manner)) {
    if (bitmap_.status() != RasterOk) throw std::bad_alloc();
    clips_.setPageMatrix(toPixels_);
    rasterizer_.setStopToken(manner_.stop);
    rasterizer_.setWorkload(manner_.work);
}

PixelBox RasterLayer::visibleBox(const GrState& state) const {
    // An empty box makes LayerStack::push refuse, so no group is opened for a clip that shows
    // nothing.
    if (state.clip.bounds.isEmpty()) return {};
    return PixelBox::coveredBy(toPixels_.around(state.clip.bounds)).intersection(bitmap_.box());
}

void RasterLayer::fillPath(const GrState& state, const GrPath& path, FillRule rule) {
    readyToFill(state).drawFill(path, rule);
}

void RasterLayer::strokePath(const GrState& state, const GrPath& path) {
    const auto& [width, cap, join, miterLimit, dash] = state.line;
    placeBy(state);
    rasterizer_.setStrokeColor(colorOf(state.stroke));
    rasterizer_.setStrokeOpacity(state.stroke.opacity);
    // A width of 0 asks for the thinnest line that is drawn in full.
    rasterizer_.setMinimumStrokeWidth((width == 0 ? 1 : thinnestStroke) * manner_.fineness);
    // Snapping to whole pixels is left to layers as fine as the page; in a finer cell it would
    // shift lines by fractions of a page pixel.
    rasterizer_.setStrokeSnap(manner_.snapStrokes && manner_.fineness == 1);
    rasterizer_.setStrokeWidth(std::abs(width));
    rasterizer_.setCapStyle(cap);
    rasterizer_.setJoinStyle(join);
    rasterizer_.setMiterCutoff(miterLimit);
    // The exchange stores the new dash and compares the former one with it. An empty pattern
    // brings back solid lines.
    if (std::exchange(dash_, dash) != dash) {
        dash ? rasterizer_.setDashPattern(dash->lengths, dash->phase) : rasterizer_.setDashPattern({}, 0);
    }
    rasterizer_.drawStroke(path);
}

void RasterLayer::fillGlyphs(const GrState& state, ShownGlyphs glyphs) {
    // This matrix leads from user space to the layer's pixels, as placeBy has just set it; each
    // glyph's own matrix is put before it.
    const Matrix toPixels = readyToFill(state).state().matrix, sized = sizedTextMatrix(state.text);
    GlyphSource& source = state.text.font->glyphs();
    for (const auto& [character, origin] : glyphs) {
        const FoundGlyph& glyph = source.glyphFor(character);
        // Spaces have no ink, and a glyph without a font file has no outline to fill.
        if (!glyph.hasInk || !glyph.file) continue;
        const Matrix matrix = outlineMatrix(sized, glyph, origin).then(toPixels);
        fillGlyph(rasterizer_, glyph.file, glyph.id, {matrix, glyph.embolden, manner_.antialiasGlyphs});
    }
}

void RasterLayer::drawPicture(const GrState& state, const std::shared_ptr<const Picture>& picture) {
    readyToFill(state);
    const Matrix matrix = state.pictureMatrix().then(toPixels_);
    // A stencil has no colours of its own and takes the fill that readyToFill has set.
    if (picture->format == Picture::stencil) {
        rasterizer_.drawMaskImage(*picture, matrix);
        return;
    }
    try {
        rasterizer_.drawColorImage(*PictureCache::ofProcess().pixelsOf(picture, matrix, manner_.stop, manner_.work),
                                   matrix);
    } catch (const Failure&) {
        // A file that can't be decoded costs only itself.
    }
}

SRasterizer& RasterLayer::readyToFill(const GrState& state) {
    placeBy(state);
    rasterizer_.setFillOpacity(state.fill.opacity);
    // A gradient is built again only when the pointer changes. If a plain colour comes between two
    // uses of one gradient, gradient_ is null meanwhile, so the second use counts as new and
    // replaces the colour.
    const bool isNew = std::exchange(gradient_, state.fill.gradient) != state.fill.gradient;
    if (!gradient_) rasterizer_.setFillColor(colorOf(state.fill));
    if (gradient_ && isNew) rasterizer_.setFillPaint(std::make_shared<SGradient>(*gradient_, toPixels_));
    return rasterizer_;
}

void RasterLayer::placeBy(const GrState& state) {
    // Files ask for a flatness that was meant for a printer's pixels.
    constexpr std::int32_t coarsestFlatness = 4;
    clips_.apply(state.clip.paths);
    rasterizer_.setTransform(state.ctm.then(toPixels_));
    rasterizer_.setBlendFn(blendFunctions[state.blendMode]);
    // A flatness of 100 becomes 4, while 1 stays 1.
    rasterizer_.setCurveTolerance(std::min(state.flatness, coarsestFlatness));
    if (softMask_ == state.softMask) return;
    softMask_ = state.softMask;
    // Without a mask the values of an empty SoftMask are installed, which replace the former mask.
    const auto& [bitmap, x, y, outside] = softMask_ ? *softMask_ : SoftMask();
    rasterizer_.installSoftMask(bitmap, x, y, outside);
}

Rgba RasterLayer::colorOf(const GrPaint& paint) const {
    return Rgba::from(manner_.reverseVideo ? ~paint.color : paint.color, 255);
}

}  // namespace folioport::pdfreader
