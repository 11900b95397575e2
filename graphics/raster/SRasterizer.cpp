/*
 * Paints paths, strokes, glyphs and pictures into one bitmap as the current state says. Painting
 * takes a pipe that prepare() has given the state, a paint and an opacity, and a box of the shape
 * narrowed to the clip's; when that box is empty, nothing is painted. The scanner, the stroker or
 * a glyph image then supplies coverage, which the pipe blends into the bitmap. Tools keeps these
 * parts from one operation to the next, so each must prepare the pipe anew. erase(),
 * flattenOntoBackground() and copyRegionClear() write to the bitmap directly, past clip and
 * blending.
 */
#include "graphics/raster/SRasterizer.h"

#include "graphics/drawing/makePicture.h"
#include "graphics/raster/glyphs/SFont.h"
#include "graphics/raster/images/PicturePainter.h"
#include "graphics/raster/pixels/SPixelPipe.h"
#include "graphics/raster/pixels/bytes.h"
#include "graphics/raster/shapes/SScanner.h"
#include "graphics/raster/shapes/Stroker.h"
#include "graphics/raster/shapes/coverRectangle.h"
#include "graphics/raster/shapes/flatten.h"

namespace folioport::graphics {
namespace {

constexpr double pixelsOfFlatness = 1.0 / 16;
constexpr double smallestPictureArea = 1e-6;
constexpr int glyphFractions = 4;

// Nanoseconds.
constexpr double costOfPathPoint = 35;
constexpr double costOfArc = 100;
constexpr double costOfHairline = 50;
constexpr double costOfDash = 10;
constexpr double costOfOutlinePoint = 30;
constexpr double costOfClipByte = 1;
constexpr double costOfErasedPixel = 0.1;
constexpr double costOfBackdropPixel = 1;  // most of it for memory that is new
constexpr double costOfGroupPixel = 2;
constexpr double costOfPixelWithoutBackdrop = 2;

double pixelsOf(const PixelBox& box) { return 1.0 * box.width() * box.height(); }

/// Of a rectangle of `source` that is to go to (x, y), the place of what lies in both bitmaps.
PixelBox placeOfRegion(const SBitmap& source, std::int32_t xSource, std::int32_t ySource, const SBitmap& target,
                       std::int32_t x, std::int32_t y, std::int32_t width, std::int32_t height) {
    const Box region{1.0 * x, 1.0 * y, 1.0 * width, 1.0 * height};
    // The whole source, moved so that its pixel (xSource, ySource) falls on (x, y). With x = 10
    // and xSource = 3 its first column lands in column 7 of the target. Doubles keep large
    // coordinates from overflowing.
    const Box whole{region.x - xSource, region.y - ySource, 1.0 * source.width(), 1.0 * source.height()};
    return PixelBox::coveredBy(region.intersection(whole).intersection(target.box().area()));
}

/// A group's colour C has the backdrop's C₀ in it. Without that it is C + (C - C₀) (α₀ / α - α₀).
Rgba withoutBackdrop(Rgba color, Rgba backdrop) {
    // Alpha 0 would divide by zero, and at full alpha the correction is 0 anyway.
    if (color.alpha == 0 || color.alpha == fullByte) return color;
    const auto corrected = [&](int own, int under) {
        // Own 150 over an opaque 100, with alpha 127: 50 * 255 * 128 / (255 * 127) = 50, so the
        // colour without its backdrop is 200. A small alpha makes the factor large, hence the
        // clamp.
        const int change = (own - under) * backdrop.alpha * (fullByte - color.alpha) / (fullByte * color.alpha);
        return static_cast<std::uint8_t>(std::clamp(own + change, 0, 255));
    };
    return {corrected(color.red, backdrop.red), corrected(color.green, backdrop.green),
            corrected(color.blue, backdrop.blue), color.alpha};
}

}  // namespace

// `coverage` is scratch space that blitGlyphImage() and the rectangles of fill() overwrite, so
// nothing in it outlasts an operation.
struct SRasterizer::Tools {
    SPixelPipe pipe;
    SScanner scanner;
    Stroker stroker;
    std::vector<std::uint8_t> coverage;
    Workload work;

    const Path& outlineOf(const Stroker::Course& course, bool antialias) {
        // Points are counted before the stroker runs, dashes and outline points after it, when
        // their numbers are known.
        work.countEach(course.path.points().size(), course.style.join == JoinRound ? costOfArc : costOfPathPoint);
        const Path& outline = stroker.outline(course, antialias);
        work.count(costOfDash * stroker.dashCount());
        work.countEach(outline.points().size(), costOfOutlinePoint);
        return outline;
    }
};

SRasterizer::SRasterizer(SBitmap& target, bool antialias, const SScreenParams& screen)
    : SRasterizer(target, antialias, std::make_shared<SScreen>(screen)) {}

SRasterizer::SRasterizer(SBitmap& target, bool antialias, std::shared_ptr<const SScreen> screen)
    : target_(target), antialias_(antialias), tools_(new Tools{SPixelPipe(target)}) {
    state_.fillPaint = state_.strokePaint = std::make_shared<SSolidColor>(Rgba());
    state_.halftone = std::move(screen);
    state_.clip = SClip(target.box());
}

SRasterizer::~SRasterizer() = default;

// The scanner keeps the token for the others: fill() asks it before each span of a rectangle, and
// drawImage() hands it on to the picture painter.
void SRasterizer::setStopToken(std::stop_token stop) { tools_->scanner.setStopToken(std::move(stop)); }

void SRasterizer::setWorkload(const Workload& work) {
    tools_->work = work;
    tools_->pipe.setWorkload(work);
    tools_->scanner.setWorkload(work);
}

const PixelBox& SRasterizer::dirtyRect() const { return tools_->pipe.dirtyRect(); }

void SRasterizer::resetDirtyRect() { tools_->pipe.setDirtyRect({}); }

// An empty stack leaves the state as it is. Anti-aliasing and lastClipResult() aren't part of the
// state, so no pop brings them back.
RasterResult SRasterizer::popState() {
    if (savedStates_.empty()) return RasterNothingToRestore;
    state_ = std::move(savedStates_.back());
    savedStates_.pop_back();
    return RasterOk;
}

RasterResult SRasterizer::installSoftMask(std::shared_ptr<const SBitmap> mask, std::int32_t x, std::int32_t y,
                                          std::uint8_t outside) {
    // A mask of another mode leaves the installed one in place.
    if (mask && mask->mode() != ModeMono8) return RasterModeMismatch;
    state_.softMask = {std::move(mask), x, y, outside};
    return RasterOk;
}

void SRasterizer::resetClipRect(double x0, double y0, double x1, double y1) {
    // Starting from the target's box keeps the clip within the bitmap, however large the rectangle
    // is.
    state_.clip = SClip(target_.box());
    intersectClipRect(x0, y0, x1, y1);
}

void SRasterizer::intersectClipRect(double x0, double y0, double x1, double y1) {
    state_.clip.intersectRect(boundedBox({x0, y0}, {x1, y1}));
}

RasterResult SRasterizer::intersectClipPath(const Path& path, FillRule rule) {
    const std::optional<Box> bounds = boundsInPixels(path, state_.matrix);
    // Bounds are missing when a coordinate is no number. The box is then empty and the next branch
    // hides everything, though the answer is RasterBadPath.
    const PixelBox visible = bounds ? PixelBox::touchedBy(*bounds).intersection(state_.clip.box()) : PixelBox();
    if (path.isEmpty() || visible.isEmpty()) {
        state_.clip = SClip();
    } else if (keepsUpright(state_.matrix) && path.asRectangle()) {
        state_.clip.intersectRect(*bounds);
    } else {
        tools_->scanner.start(path, state_.matrix, tolerance(), rule, visible, antialias_);
        state_.clip.intersectShape(tools_->scanner);
        tools_->work.count(costOfClipByte * state_.clip.byteSize());
    }
    return bounds ? RasterOk : RasterBadPath;
}

void SRasterizer::setClip(const SClip& clip) {
    state_.clip = clip;
    state_.clip.intersectRect(target_.box().area());
}

void SRasterizer::erase(Rgba color) {
    if (target_.box().isEmpty()) return;
    tools_->work.count(costOfErasedPixel * pixelsOf(target_.box()));
    // The first row is converted to the target's mode once, and the others copy its bytes. Alpha
    // has rows of its own, which that copy doesn't reach.
    target_.writePixels(0, 0, std::vector(target_.width(), color));
    for (std::int32_t y = 1; y < target_.height(); ++y) {
        std::copy_n(target_.row(0), bytesOfRow(target_.mode(), target_.width()), target_.row(y));
        if (target_.hasAlpha()) std::fill_n(target_.alphaRow(y), target_.width(), color.alpha);
    }
    tools_->pipe.setDirtyRect(target_.box());
}

RasterResult SRasterizer::drawFill(const Path& path, FillRule rule) {
    return paintPathArea(path, rule, *state_.fillPaint, state_.fillOpacity);
}

// Paint and opacity hold for this call; those of the state stay. The pipe is prepared before
// fill(), which uses it as it finds it.
RasterResult SRasterizer::paintPathArea(const Path& path, FillRule rule, const SPattern& paint, double opacity) {
    if (path.isEmpty()) return RasterEmptyPath;
    tools_->pipe.prepare(state_, &paint, opacity);
    return fill(path, state_.matrix, rule, antialias_);
}

RasterResult SRasterizer::drawXorFill(const Path& path, FillRule rule) {
    if (path.isEmpty()) return RasterEmptyPath;
    // A copy, so that later operations keep their blend function. Partial cover or opacity would
    // mix the colours, and a second call wouldn't bring the old ones back.
    SState xorState = state_;
    xorState.blendFn = xorBlend;
    tools_->pipe.prepare(xorState, state_.fillPaint.get(), 1);
    return fill(path, state_.matrix, rule, false);
}

RasterResult SRasterizer::drawStroke(const Path& path) {
    // The returns for empty and bad paths skip visiblePartOf(), and would otherwise leave the
    // previous operation's answer.
    lastClipResult_ = ClipOutside;
    if (path.isEmpty()) return RasterEmptyPath;
    const std::optional<Box> bounds = boundsInPixels(path, state_.matrix);
    if (!bounds) return RasterBadPath;
    // A stroke reaches past the bounds of its path: a level line at y = -3 with a pen that reaches
    // 5 pixels still marks rows 0 and 1. Testing the grown box first saves building an outline
    // that doesn't show.
    const double reach = state_.line.isHairline() ? 0 : PenShape::of(state_.line, state_.matrix).reach(state_.line);
    if (visiblePartOf(PixelBox::touchedBy(grown(*bounds, reach))).isEmpty()) return RasterOk;

    const Stroker::Course course{path, state_.matrix, state_.line, tolerance(), state_.clip.box().area()};
    tools_->pipe.prepare(state_, state_.strokePaint.get(), state_.strokeOpacity);
    // The outline is in pixels already, so fill() gets no further matrix. The non-zero rule keeps
    // overlapping parts filled, where even-odd could make holes of them.
    if (!state_.line.isHairline())
        return fill(tools_->outlineOf(course, antialias_), {}, FillRule::nonZero, antialias_);
    tools_->work.countEach(path.points().size(), costOfHairline);
    const std::vector<Span>& spans = tools_->stroker.hairline(course);
    tools_->work.count(costOfDash * tools_->stroker.dashCount());
    for (const Span& span : spans) tools_->pipe.paint(span);
    return RasterOk;
}

SPath SRasterizer::outlineStroke(const Path& path, bool flatten) {
    // The stroker's outline is in pixels, so the way back to user space needs an inverse; without
    // one the result is an empty path.
    const std::optional<Matrix> toUser = state_.matrix.inverse();
    if (!toUser || !boundsInPixels(path, state_.matrix)) return {};
    LineStyle style = state_.line;
    // A hairline encloses no area, so here it becomes one pixel wide. `style` is a copy, and the
    // state's line stays.
    if (style.isHairline()) style.minimumWidth = 1;
    if (!flatten) style.dashEnds = nullptr;
    Path outline;
    // Bounded by the target, not the clip, so the outline doesn't depend on the clip of the
    // moment.
    outline.append(tools_->outlineOf({path, state_.matrix, style, tolerance(), target_.box().area()}, antialias_),
                   *toUser);
    return SPath(std::move(outline));
}

RasterResult SRasterizer::drawGlyphCode(double x, double y, std::uint32_t code, const SFont& font) {
    const Point origin = state_.matrix({x, y});
    if (!origin.isFinite()) return RasterBadPath;
    const auto fractionOf = [](double place) {
        // floor() makes negative places work: -0.25 gives 0.75 and so fraction 3. The remainder
        // catches a difference that rounds up to 1, as with -1e-17, which would give fraction 4.
        return pixelAt((place - std::floor(place)) * glyphFractions) % glyphFractions;
    };
    if (SGlyphImage image; font.lookupGlyph(code, fractionOf(origin.x), fractionOf(origin.y), image)) {
        blitGlyphImage(pixelAt(origin.x), pixelAt(origin.y), image);
        return RasterOk;
    }
    const std::unique_ptr<SPath> outline = font.glyphOutline(code);
    if (!outline) return RasterGlyphUnavailable;
    // Moved in user space, because drawFill() applies the matrix afterwards.
    outline->translate(x, y);
    return drawFill(*outline, FillRule::nonZero);
}

RasterResult SRasterizer::drawGlyphImageAt(double x, double y, const SGlyphImage& glyph) {
    const Point origin = state_.matrix({x, y});
    if (!origin.isFinite()) return RasterBadPath;
    blitGlyphImage(pixelAt(origin.x), pixelAt(origin.y), glyph);
    return RasterOk;
}

void SRasterizer::blitGlyphImage(std::int32_t x, std::int32_t y, const SGlyphImage& glyph) {
    const std::int32_t left = pixelAt(1.0 * x - glyph.x), top = pixelAt(1.0 * y - glyph.y);
    const PixelBox visible = visiblePartOf({left, top, left + glyph.w, top + glyph.h});
    if (visible.isEmpty()) return;
    const std::uint8_t* coverage = glyph.data;
    if (!glyph.antialiased) {
        // Images with one bit per pixel are widened to bytes, so that both kinds have rows of
        // glyph.w bytes below. The size_t factor keeps the product from overflowing.
        tools_->coverage.resize(std::size_t{1} * glyph.w * glyph.h);
        for (std::size_t row = 0; std::cmp_less(row, glyph.h); ++row) {
            widenBits(glyph.data + row * glyph.rowSize(), 0, glyph.w, &tools_->coverage[row * glyph.w]);
        }
        coverage = tools_->coverage.data();
    }
    tools_->pipe.prepare(state_, state_.fillPaint.get(), state_.fillOpacity);
    // Points at the first visible pixel. For a glyph 10 wide at (-3, -2), cut at the target's
    // corner, that is 2 * 10 + 3 = 23 bytes in.
    tools_->pipe.paint(visible, coverage + std::ptrdiff_t{visible.top - top} * glyph.w + (visible.left - left),
                       glyph.w);
}

RasterResult SRasterizer::drawMaskImage(const Picture& stencil, const Matrix& matrix) {
    return stencil.format == Picture::stencil ? drawImage(stencil, matrix, state_.fillPaint.get()) : RasterModeMismatch;
}

RasterResult SRasterizer::drawColorImage(const Picture& picture, const Matrix& matrix) {
    const bool hasColors = picture.format != Picture::stencil && picture.format != Picture::file;
    return hasColors ? drawImage(picture, matrix, nullptr) : RasterModeMismatch;
}

RasterResult SRasterizer::compositeBitmap(const SBitmap& source, std::int32_t xSource, std::int32_t ySource,
                                          std::int32_t x, std::int32_t y, std::int32_t width, std::int32_t height,
                                          bool noClip, bool nonIsolated) {
    if (source.mode() != target_.mode()) return RasterModeMismatch;
    // A copy, so that noClip holds for this call alone. The target's box then takes the clip's
    // place, which still keeps painting inside the bitmap.
    SState state = state_;
    if (noClip) state.clip = SClip(target_.box());
    const PixelBox box =
        placeOfRegion(source, xSource, ySource, target_, x, y, width, height).intersection(state.clip.box());
    if (box.isEmpty()) return RasterOk;

    tools_->work.count(pixelsOf(box) * (costOfGroupPixel + (nonIsolated ? costOfPixelWithoutBackdrop : 0)));
    tools_->pipe.prepare(state, nullptr, state.fillOpacity);
    std::vector<Rgba> colors(box.width()), backdrop(box.width());
    for (std::int32_t row = box.top; row < box.bottom; ++row) {
        source.readPixels(box.left - x + xSource, row - y + ySource, colors);
        if (nonIsolated) {
            // Read before paint() changes this row. The target may itself be a group on something
            // deeper, so its alpha is united with what lies below; otherwise the correction would
            // count too little backdrop.
            target_.readPixels(box.left, row, backdrop);
            const std::uint8_t* deeper = tools_->pipe.backdropAlphas({box.left, row, box.width()});
            for (Rgba& color : backdrop) color.alpha = uniteAlphas(color.alpha, *deeper++);
            std::ranges::transform(colors, backdrop, colors.begin(), withoutBackdrop);
        }
        tools_->pipe.paint({box.left, row, box.width()}, colors.data(), !source.hasAlpha());
    }
    return RasterOk;
}

void SRasterizer::flattenOntoBackground(Rgba background) {
    const Rgba opaque{background.red, background.green, background.blue};
    std::vector<Rgba> colors(target_.width());
    for (std::int32_t y = 0; y < target_.height(); ++y) {
        target_.readPixels(0, y, colors);
        for (Rgba& color : colors) {
            // Full alpha needs no change, and alpha 0 takes the background outright, whatever
            // colour is stored with it.
            if (color.alpha != fullByte) color = color.alpha == 0 ? opaque : mixColors(opaque, color, color.alpha);
        }
        target_.writePixels(0, y, colors);
    }
}

RasterResult SRasterizer::copyRegionClear(const SBitmap& source, std::int32_t xSource, std::int32_t ySource,
                                          std::int32_t x, std::int32_t y, std::int32_t width, std::int32_t height) {
    if (source.mode() != target_.mode()) return RasterModeMismatch;
    const PixelBox box = placeOfRegion(source, xSource, ySource, target_, x, y, width, height);
    // In ModeMono1 a column may start within a byte, so its pixels go through colours. The other
    // modes copy bytes.
    const bool hasBytes = target_.mode() != ModeMono1;
    tools_->work.count(pixelsOf(box) * (hasBytes ? costOfBackdropPixel : costOfGroupPixel));
    std::vector<Rgba> colors(hasBytes ? 0 : box.width());
    for (std::int32_t row = box.top; row < box.bottom; ++row) {
        const std::int32_t column = box.left - x + xSource;
        const std::uint8_t* const pixels = source.row(row - y + ySource);
        if (hasBytes) {
            // The bytes of n pixels are also the offset of column n: at 3 bytes a pixel, column 5
            // starts at 15.
            const auto bytesOf = [mode = target_.mode()](std::int32_t width) { return bytesOfRow(mode, width); };
            std::copy_n(pixels + bytesOf(column), bytesOf(box.width()), target_.row(row) + bytesOf(box.left));
        } else {
            source.readPixels(column, row - y + ySource, colors);
            target_.writePixels(box.left, row, colors);
        }
        // Comes after the colours, since writePixels() sets alpha as well.
        if (target_.hasAlpha()) std::fill_n(target_.alphaRow(row) + box.left, box.width(), 0);
    }
    return RasterOk;
}

void SRasterizer::setColor(std::shared_ptr<const SPattern>& paint, Rgba color) {
    // isUniform() is asked first, because one pixel of a pattern says nothing of the rest. The old
    // object is replaced, not changed, since saved states may share it. The pointer mustn't be
    // null.
    if (!paint->isUniform() || paint->colorAt(0, 0) != color) paint = std::make_shared<SSolidColor>(color);
}

// In pixels: flatness 1 allows 1/16 of a pixel, flatness 4 a quarter.
double SRasterizer::tolerance() const { return state_.flatness * pixelsOfFlatness; }

PixelBox SRasterizer::visiblePartOf(const PixelBox& box) {
    // Classified before the cut, which would hide that a part lay outside.
    lastClipResult_ = state_.clip.classifyRect(box);
    return box.intersection(state_.clip.box());
}

RasterResult SRasterizer::fill(const Path& path, const Matrix& toPixels, FillRule rule, bool antialias) {
    tools_->work.countEach(path.points().size(), costOfPathPoint);
    const std::optional<Box> bounds = boundsInPixels(path, toPixels);
    if (!bounds) return RasterBadPath;
    const PixelBox visible = visiblePartOf(PixelBox::touchedBy(*bounds));
    if (visible.isEmpty()) return RasterOk;

    const auto paint = [&pipe = tools_->pipe](const Span& span) { pipe.paint(span); };
    // The cover of an upright rectangle follows from its edges, without scanning: from x = 2.25 to
    // 4, pixel 2 gets three quarters and pixel 3 all. Without anti-aliasing the scanner does it,
    // as touched pixels are then set whole.
    if (antialias && keepsUpright(toPixels) && path.asRectangle()) {
        coverRectangle(bounds->intersection(visible.area()), tools_->coverage, [&](const Span& span) {
            if (!tools_->scanner.isStopped()) paint(span);
        });
    } else {
        SScanner& scanner = tools_->scanner;
        scanner.start(path, toPixels, tolerance(), rule, visible, antialias);
        while (scanner.nextRow()) std::ranges::for_each(scanner.spans(), paint);
    }
    return RasterOk;
}

RasterResult SRasterizer::drawImage(const Picture& picture, const Matrix& matrix, const SPattern* paint) {
    if (!matrix.isFinite()) return RasterBadPath;
    // The determinant is the picture's area in pixels: 100 by 1e-9 gives 1e-7 and is refused. The
    // negated comparison also refuses NaN, which large finite factors can produce.
    if (!(std::abs(matrix.determinant()) >= smallestPictureArea) || !matrix.inverse()) return RasterSingularMatrix;
    if (!isSound(picture)) return RasterNoMemory;
    // Built before the pipe is prepared, because the painter's box decides whether there is
    // anything to paint.
    PicturePainter painter(picture, matrix, tools_->pipe, tools_->scanner.stopToken(), tools_->work);
    const PixelBox visible = visiblePartOf(painter.box());
    if (visible.isEmpty()) return RasterOk;
    tools_->pipe.prepare(state_, paint, state_.fillOpacity);
    painter.paint(visible, tools_->scanner);
    return RasterOk;
}

}  // namespace folioport::graphics
