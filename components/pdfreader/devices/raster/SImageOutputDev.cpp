/*
 * Paints the content of pages into a stack of layers. approvePageSlice and beginPage settle the
 * form of the page's bitmap, drawing goes to the top layer, and endPage lays the page on the paper
 * colour. Groups, soft masks and pattern cells each push a layer, which the matching closing
 * method pops and turns into pixels below, a mask or a bitmap. The closing methods take the top
 * layer unchecked, so each may follow only an opening that returned true, in reverse order.
 * Between pages there is still a page layer, because the constructor and detachBitmap make one of
 * a single pixel.
 */
#include "components/pdfreader/devices/raster/SImageOutputDev.h"

#include "components/pdfreader/content/DrawingContext.h"
#include "components/pdfreader/devices/raster/openNamedFont.h"
#include "components/pdfreader/devices/raster/softMaskOf.h"
#include "components/pdfreader/document/PdfPage.h"
#include "components/pdfreader/images/GrImage.h"

namespace folioport::pdfreader {
namespace {

graphics::SScreenParams prepareScreenParams(const ScalarSettings& settings, double dpi) {
    constexpr double printersDpi = 299.9;
    constexpr int usualDotRadius = 2, dispersedSize = 4, clusteredSize = 10, stochasticSize = 100;
    const auto params = [&](graphics::SScreenKind kind, int usualSize) {
        // Negative settings stand for the usual values.
        return graphics::SScreenParams{kind,
                                       settings.screenSize < 0 ? usualSize : settings.screenSize,
                                       settings.screenDotRadius < 0 ? usualDotRadius : settings.screenDotRadius,
                                       settings.screenGamma,
                                       settings.screenBlackThreshold,
                                       settings.screenWhiteThreshold};
    };
    const ScreenType type = settings.screenType;
    if (type == ScreenType::clustered) return params(graphics::ScreenClustered, clusteredSize);
    // Without a set type, 300 dpi gives the stochastic screen of size 100 and 200 dpi the
    // dispersed one of size 4. The limit lies just below 300 so that a resolution with a small
    // rounding error still passes.
    const bool stochastic =
        type == ScreenType::stochasticClustered || (type == ScreenType::notSet && dpi > printersDpi);
    return stochastic ? params(graphics::ScreenStochasticClustered, stochasticSize)
                      : params(graphics::ScreenDispersed, dispersedSize);
}

}  // namespace

SImageOutputDev::SImageOutputDev(DrawingContext& context, const PageBitmapFormat& format, std::stop_token stop)
    : context_(context),
      format_(format),
      stop_(std::move(stop)),
      type3_(layers_, context.type3Glyphs()),
      namedFonts_(context.settings().scalars().enableGlyphLib, isSmooth() && context.settings().scalars().antialias) {
    makePage({}, 0);
}

graphics::PixelBox SImageOutputDev::pixelsOfPage(Point size) {
    // Adding a half rounds the length, and the lower bound of 1 gives even an empty size a bitmap.
    // displayPage compares frames with this same result, so both must keep rounding alike.
    const auto pixels = [](double length) { return std::max(graphics::pixelAt(length + 0.5), 1); };
    return {0, 0, pixels(size.x), pixels(size.y)};
}

graphics::SBitmap SImageOutputDev::detachBitmap() {
    graphics::SBitmap bitmap = std::move(layers_.page().bitmap());
    // The page layer has lost its bitmap, so it is replaced at once.
    makePage({}, 0);
    return bitmap;
}

void SImageOutputDev::setFillColorRGB(std::uint8_t red, std::uint8_t green, std::uint8_t blue) {
    // Red lies in the lowest byte: 0x12, 0x34, 0x56 become 0x563412.
    const std::int32_t color = blue << 16 | green << 8 | red;
    rasterizer().setFillColor(graphics::Rgba::from(format_.reverseVideo ? ~color : color, 255));
}

graphics::SFont* SImageOutputDev::loadFontByName(std::string_view name, const graphics::SFontMatrix& textMatrix) {
    const auto file = openNamedFont(name, namedFonts_, context_.settings());
    // The font belongs to namedFonts_. It is made for the matrix that the page's rasteriser has at
    // this moment, so a transform must be set before.
    return file ? &namedFonts_.fontFor(*file, textMatrix, rasterizer().state().matrix) : nullptr;
}

bool SImageOutputDev::approvePageSlice(const PdfPage& page) {
    // bitmapOfPage reads this when the page begins, to decide whether the bitmap needs alpha.
    pageBlends_ = context_.blendModes().namesOne(page.attributes().resourceDict());
    return true;
}

void SImageOutputDev::beginPage(int, const GrState& state) {
    // endPage gets no state, so a copy is kept for it.
    initialState_ = state;
    makePage(state.pageSize, std::min(state.horizDpi, state.vertDpi));
}

void SImageOutputDev::endPage() {
    // Without this, the clip, soft mask and matrix of the last drawing would still bind whoever
    // draws on the finished page.
    layers_.page().readyToFill(*initialState_);
    if (bitmap().hasAlpha()) rasterizer().flattenOntoBackground(format_.paperColor);
}

void SImageOutputDev::fillPath(const GrState& state, const GrPath& path, FillRule rule) {
    layers_.top().fillPath(state, path, rule);
}

void SImageOutputDev::strokePath(const GrState& state, const GrPath& path) { layers_.top().strokePath(state, path); }

void SImageOutputDev::paintImage(const GrState& state, const GrImage& image) {
    if (!state.showsUnitSquare()) return;
    if (const auto picture = image.picture()) layers_.top().drawPicture(state, picture);
}

void SImageOutputDev::drawGlyphs(const GrState& state, ShownGlyphs glyphs, GlyphRun::Paint paint) {
    if (paint == GlyphRun::invisible || !context_.settings().scalars().enableGlyphLib) return;
    if (paint != GlyphRun::stroke) layers_.top().fillGlyphs(state, glyphs);
    // A paint that is neither only fill nor only stroke does both, and the stroke comes second to
    // lie on top of the fill.
    if (paint != GlyphRun::fill) strokePath(state, outlineOf(state.text, glyphs));
}

bool SImageOutputDev::openTransparencyGroup(const GrState& state, bool isolated) {
    // The reference outlasts the push below: the stack may move its pointers, but the layers stay
    // where they are.
    RasterLayer& below = layers_.top();
    const graphics::SBitmap& backdrop = below.bitmap();
    const graphics::PixelBox place = below.visibleBox(state);
    RasterLayer* group = layers_.push(place, backdrop.mode(), true);
    if (!group) return false;
    graphics::SRasterizer& rasterizer = group->rasterizer();
    // An isolated group starts from the empty pixels of its new layer.
    if (isolated) return true;
    // Other groups start with the colours below them. The backdrop also links to that of the layer
    // below, so that nested groups find theirs.
    rasterizer.copyRegionClear(backdrop, place.left, place.top, 0, 0, place.width(), place.height());
    rasterizer.setGroupBackdrop(backdrop, place.left, place.top, &below.rasterizer().state().groupBackdrop);
    return true;
}

void SImageOutputDev::compositeTransparencyGroup(const GrState& state) {
    const std::unique_ptr<RasterLayer> group = layers_.pop();
    const graphics::PixelBox& painted = group->rasterizer().dirtyRect();
    const bool nonIsolated = group->rasterizer().state().groupBackdrop.bitmap != nullptr;
    // The state's clip, opacity, blend mode and mask act on the group as a whole. Only the painted
    // part is laid down: in a group placed at 100, a painted area that starts at 20 lands at 120.
    layers_.top().readyToFill(state).compositeBitmap(group->bitmap(), painted.left, painted.top,
                                                     group->place.left + painted.left, group->place.top + painted.top,
                                                     painted.width(), painted.height(), false, nonIsolated);
}

bool SImageOutputDev::openSoftMask(const GrState& state, const SoftMaskRule& rule) {
    const graphics::PixelBox place = layers_.top().visibleBox(state);
    // A mask that lies out of sight still has its value for all that is outside of it.
    RasterLayer* group =
        layers_.push(place.isEmpty() ? graphics::PixelBox{0, 0, 1, 1} : place, graphics::ModeRGB8, rule.byAlpha);
    if (!group) return false;
    group->endReverseVideo();
    // The backdrop's colour gets an alpha of 0, so a mask by alpha still sees unpainted places as
    // empty.
    group->rasterizer().erase(graphics::Rgba::from(rule.backdrop, 0));
    return true;
}

graphics::SoftMask SImageOutputDev::closeSoftMask(const SoftMaskRule& rule) {
    constexpr double costOfMaskPixel = 2;
    const std::unique_ptr<RasterLayer> group = layers_.pop();
    context_.work().count(costOfMaskPixel * group->bitmap().width() * group->bitmap().height());
    graphics::SoftMask mask = softMaskOf(group->bitmap(), rule);
    // The mask is placed in pixels of the layer below, which is the top one again.
    mask.x = group->place.left;
    mask.y = group->place.top;
    // The pop gave back the layer's bytes; from here the smaller mask is charged instead, for as
    // long as it lives.
    layers_.count(mask);
    return mask;
}

void SImageOutputDev::fillPixels(const GrState& state, const graphics::PixelBox& box, const graphics::SPattern& paint) {
    graphics::SRasterizer& rasterizer = layers_.top().readyToFill(state);
    // The box is already in pixels of the top layer, so the state's matrix must go. The clip set
    // by readyToFill stays.
    rasterizer.setTransform({});
    rasterizer.paintPathArea(GrPath::rectangle(box.area()), FillRule::nonZero, paint, state.fill.opacity);
}

bool SImageOutputDev::openPatternCell(const GrState& state, std::int32_t texelsAcrossPixel) {
    const graphics::PixelBox box = graphics::PixelBox::coveredBy(state.clip.bounds);
    // push puts the top layer's matrix before the given one. Its inverse cancels it, so device
    // space is the cell's own pixels whatever layer lies below.
    const Matrix toDevice = layers_.top().toPixels().inverse().value_or(Matrix());
    RasterLayer* cell = layers_.push(box.width(), box.height(), toDevice, graphics::ModeRGB8, true);
    if (!cell) return false;
    cell->setFineness(texelsAcrossPixel);
    return true;
}

std::shared_ptr<const graphics::SBitmap> SImageOutputDev::closePatternCell() {
    // The pop has already taken the cell off the bound of memory; the finished bitmap is no longer
    // counted there.
    return std::make_shared<graphics::SBitmap>(std::move(layers_.pop()->bitmap()));
}

void SImageOutputDev::makePage(Point size, double dpi) {
    constexpr double costOfPixel = 2;  // nanoseconds
    const graphics::PixelBox pixels = pixelsOfPage(size);
    context_.work().count(costOfPixel * pixels.width() * pixels.height());
    const ScalarSettings& settings = context_.settings().scalars();
    layers_.beginPage(bitmapOfPage(size),
                      {isSmooth() && settings.vectorAntialias, isSmooth() && settings.antialias, settings.strokeAdjust,
                       format_.reverseVideo, std::make_shared<graphics::SScreen>(prepareScreenParams(settings, dpi)),
                       stop_, context_.work()});
    const auto [red, green, blue, alpha] = format_.paperColor;
    // Alpha 0 marks the pixels as unpainted, yet they have the paper's colour, which is all that a
    // bitmap without alpha needs.
    rasterizer().erase({red, green, blue, 0});
    // From here the dirty box covers what the page paints, not the erasing.
    clearDirtyRect();
}

graphics::SBitmap SImageOutputDev::bitmapOfPage(Point size) const {
    const graphics::PixelBox pixels = pixelsOfPage(size);
    const bool withAlpha = hasGrays() && pageBlends_;
    if (!frame_) return {pixels.right, pixels.bottom, format_.rowPad, format_.colorMode, withAlpha, format_.topDown};
    // Over a frame the bitmap uses the frame's memory, and the colour mode, row padding and
    // direction of format_ don't apply. A stride smaller than a full row is raised to one, so that
    // rows don't overlap.
    const std::size_t rowSize = graphics::bytesOfRow(graphics::ModeBGR32, pixels.right);
    return {pixels.right,
            pixels.bottom,
            graphics::ModeBGR32,
            frame_->Buffer().data(),
            std::max<std::ptrdiff_t>(frame_->Stride(0), rowSize),
            withAlpha};
}

}  // namespace folioport::pdfreader
