/*
 * Mixes paint into the target's pixels and, where there is one, its alpha plane. prepare() must
 * come first: it works out the opacity and the shortcuts, and keeps pointers to the state and to a
 * varying paint, which must outlive the painting. A span is cut by the clip and goes to compose(),
 * which finds the source's alphas, blends if the state wants it, turns alphas into shares of the
 * result, and lets mix() write. These steps hand results on in row buffers that they share, so
 * their order matters.
 */
#include "graphics/raster/pixels/SPixelPipe.h"

#include "graphics/raster/pixels/pixelLayouts.h"

namespace folioport::graphics {
namespace {

/// `colorAt` gives the colour of each pixel; without shares it replaces what is there.
template <class Layout, class ColorAt>
void mixPixels(Layout layout, std::uint8_t* __restrict pixels, std::size_t count, ColorAt colorAt,
               const std::uint8_t* shares) {
    if (shares) {
        layout.mix(pixels, count, colorAt, shares);
    } else {
        for (std::size_t i = 0; i < count; ++i) layout.write(pixels + i * layout.size, colorAt(i));
    }
}

/// The first pixels are written one by one, and the others copied from them.
template <class Layout>
void fillPixels(Layout layout, std::uint8_t* pixels, std::size_t count, Rgba color) {
    constexpr std::size_t firstPixels = 16;
    std::size_t filled = std::min(count, firstPixels);
    for (std::size_t i = 0; i < filled; ++i) layout.write(pixels + i * layout.size, color);
    // Each round copies at most what is filled already, so the two ranges never overlap. For 100
    // pixels the filled part grows from 16 to 32, 64 and 100.
    while (filled < count) {
        const std::size_t copied = std::min(filled, count - filled);
        std::memcpy(pixels + filled * layout.size, pixels, copied * layout.size);
        filled += copied;
    }
}

/// Copies what a row of bytes has of the columns from `x` on, and fills in `outside` for the rest.
void copyColumns(const std::uint8_t* row, std::int32_t width, std::int64_t x, std::uint8_t outside,
                 std::span<std::uint8_t> columns) {
    // With x = -10, a width of 50 and 20 columns, from is 0 and to is 10: the first ten columns
    // stay `outside`, and the row's first ten bytes go to columns 10 to 19.
    std::ranges::fill(columns, outside);
    const std::int64_t from = std::max<std::int64_t>(x, 0), to = std::min<std::int64_t>(x + std::ssize(columns), width);
    if (row && from < to) std::copy(row + from, row + to, columns.begin() + (from - x));
}

/// With those of the pixels from (x, y) to the right.
void uniteWithAlphasOf(const SBitmap& bitmap, std::int64_t x, std::int64_t y, std::span<std::uint8_t> alphas) {
    if (!bitmap.hasAlpha()) return std::fill(alphas.begin(), alphas.end(), fullByte);
    if (y < 0 || y >= bitmap.height()) return;
    const std::uint8_t* const row = bitmap.alphaRow(y);
    const std::int64_t end = std::min<std::int64_t>(std::ssize(alphas), bitmap.width() - x);
    for (std::int64_t i = std::max<std::int64_t>(-x, 0); i < end; ++i) alphas[i] = uniteAlphas(alphas[i], row[x + i]);
}

// Nanoseconds.
constexpr double costOfSpan = 10;
constexpr double costOfSetPixel = 0.25;
constexpr double costOfCopiedPixel = 1.2;
constexpr double costOfMixedPixel = 3.5;
constexpr double costOfGlyphPixel = 6;

double costOfMixing(const SState& state, const SPattern* varyingPaint, bool intoAlphas) {
    constexpr double ofAlpha = 2, ofSoftMask = 1, ofBackdrop = 1;
    double cost = costOfMixedPixel + costOfBlend(state.blendFn);
    if (intoAlphas) cost += ofAlpha;
    if (varyingPaint) cost += varyingPaint->costOfPixel();
    if (state.softMask.bitmap) cost += ofSoftMask;
    for (const GroupBackdrop* below = &state.groupBackdrop; below && below->bitmap; below = below->outer) {
        cost += ofBackdrop;
    }
    return cost;
}

}  // namespace

// Every buffer holds one row of the target, so no span may be longer than its width.
SPixelPipe::SPixelPipe(SBitmap& target)
    : target_(target),
      clipped_(target.width()),
      alphas_(target.width()),
      spare_(target.width()),
      colors_(target.width()),
      blends_(target.width()) {}

void SPixelPipe::prepare(const SState& state, const SPattern* paint, double opacity) {
    const bool uniform = paint && paint->isUniform();
    state_ = &state;
    varyingPaint_ = uniform ? nullptr : paint;
    color_ = uniform ? paint->colorAt(0, 0) : Rgba();
    // A uniform paint's alpha goes into the opacity once, here. That of a varying paint differs by
    // pixel, and sourceAlphas() multiplies it in later.
    opacity_ = byteScale(byteOfShare(opacity) * color_.alpha);
    hides_ = opacity_ == fullByte && !state.softMask.bitmap && !state.blendFn;
    plain_ = hides_ && !target_.hasAlpha();
    costOfPixel_ = costOfMixing(state, varyingPaint_, target_.hasAlpha());
}

void SPixelPipe::paint(const Span& span) {
    state_->clip.cut(span, clipped_.data(), [this](const Span& part) { paintClipped(part); });
}

void SPixelPipe::paint(const Span& span, const Rgba* colors, bool opaque) {
    // The clip may cut off the start: for a span from 10 and a part from 14, the first four
    // colours are skipped.
    state_->clip.cut(span, clipped_.data(),
                     [&](const Span& part) { compose(part, colors + (part.x - span.x), opaque); });
}

void SPixelPipe::paint(const PixelBox& box, const std::uint8_t* coverage, std::size_t rowSize) {
    // Only with one colour, no alpha plane, whole bytes per pixel and a box entirely inside the
    // clip is coverage the sole share, so that the rows can be mixed without compose().
    const bool direct =
        plain_ && !varyingPaint_ && target_.mode() != ModeMono1 && state_->clip.classifyRect(box) == ClipInside;
    if (!direct) {
        for (std::int32_t y = box.top; y < box.bottom; ++y)
            paint({box.left, y, box.width(), coverage + (y - box.top) * rowSize});
        return;
    }
    dirty_ = dirty_.united(box);
    work_.count(costOfSpan * box.height() + costOfGlyphPixel * box.width() * box.height());
    withLayout(target_.mode(), [=, color = color_, top = target_.row(box.top), step = target_.rowSize()](auto layout) {
        for (std::int32_t row = 0; row < box.height(); ++row) {
            layout.mix(
                top + row * step + box.left * layout.size, box.width(), [color](std::size_t) { return color; },
                coverage + row * rowSize);
        }
    });
}

void SPixelPipe::paintClipped(const Span& span) {
    if (!varyingPaint_) return compose(span, nullptr, true);
    varyingPaint_->colorsAt(span.x, span.y, std::span(colors_).first(span.length));
    compose(span, colors_.data(), false);
}

/// Here and below, no colours mean the uniform one, and no alphas or shares mean full ones.
void SPixelPipe::compose(const Span& span, const Rgba* colors, bool opaque) {
    dirty_ = dirty_.united(span.box());
    const bool replaces = hides_ && opaque && !span.coverage;
    // A span of 100 pixels that replaces what is there counts 10 + 100 * 0.25 = 35 in one colour,
    // and 10 + 100 * 1.2 = 130 with given colours.
    work_.count(costOfSpan + span.length * (!replaces ? costOfPixel_ : colors ? costOfCopiedPixel : costOfSetPixel));
    if (plain_ && opaque) return mix(span, colors, span.coverage);
    const std::uint8_t* const alphas = sourceAlphas(span, opaque ? nullptr : colors);
    // The alphas are taken before this, because blended() writes its sources into colors_, where
    // `colors` may lie, and drops their alpha for gray targets. addAlphas() must follow, because
    // blended() still needs the alpha plane as it was.
    if (state_->blendFn) colors = blended(span, colors);
    mix(span, colors, target_.hasAlpha() ? addAlphas(span, alphas) : alphas);
}

const std::uint8_t* SPixelPipe::sourceAlphas(const Span& span, const Rgba* translucentColors) {
    const std::size_t count = span.length;
    const std::uint8_t* alphas = span.coverage;
    std::uint8_t* const own = alphas_.data();
    if (const std::uint8_t opacity = opacity_; translucentColors) {
        for (std::size_t i = 0; i < count; ++i) own[i] = byteScale(translucentColors[i].alpha * opacity);
        alphas = multiplyShares(own, alphas, count, own);
    } else if (opacity != fullByte) {
        std::fill_n(own, count, opacity);
        alphas = multiplyShares(own, alphas, count, own);
    }
    if (!state_->softMask.bitmap) return alphas;
    if (alphas) return multiplyShares(alphas, softMaskOf(span), count, own);
    // The mask's values lie in spare_, which backdropAlphas() and mix() overwrite later, so they
    // move to alphas_.
    std::copy_n(softMaskOf(span), count, own);
    return own;
}

const std::uint8_t* SPixelPipe::softMaskOf(const Span& span) {
    const auto& [bitmap, x, y, outside] = state_->softMask;
    const std::int64_t row = std::int64_t{span.y} - y;
    copyColumns(row >= 0 && row < bitmap->height() ? bitmap->row(row) : nullptr, bitmap->width(),
                std::int64_t{span.x} - x, outside, std::span(spare_).first(span.length));
    return spare_.data();
}

const std::uint8_t* SPixelPipe::backdropAlphas(const Span& span) {
    const std::span<std::uint8_t> alphas = std::span(spare_).first(span.length);
    std::ranges::fill(alphas, 0);
    std::int64_t x = span.x, y = span.y;
    // Each offset is added to those before it: from x = 5, offsets of 10 and then 20 lead to
    // column 15 of the first bitmap and 35 of the next.
    for (const GroupBackdrop* below = &state_->groupBackdrop; below && below->bitmap; below = below->outer) {
        x += below->x;
        y += below->y;
        uniteWithAlphasOf(*below->bitmap, x, y, alphas);
    }
    return alphas.data();
}

/// The blend takes the source's place as far as something lies under it.
const Rgba* SPixelPipe::blended(const Span& span, const Rgba* colors) {
    const std::span<Rgba> sources = std::span(colors_).first(span.length),
                          blends = std::span(blends_).first(span.length);
    // A gray target reads back as gray, so the source is made gray before the two are blended.
    const bool gray = target_.mode() == ModeMono1 || target_.mode() == ModeMono8;
    for (std::size_t i = 0; i < sources.size(); ++i) {
        const Rgba color = colors ? colors[i] : color_;
        sources[i] = gray ? Rgba{grayOf(color), grayOf(color), grayOf(color)} : color;
    }
    target_.readPixels(span.x, span.y, blends);
    // The alphas that readPixels() stored in `blends` are used again below, so the blend function
    // must leave them alone.
    state_->blendFn(sources.data(), blends);
    if (!target_.hasAlpha()) return blends.data();

    const std::uint8_t* const backdrop = backdropAlphas(span);
    for (std::size_t i = 0; i < blends.size(); ++i) {
        blends[i] = mixColors(sources[i], blends[i], uniteAlphas(blends[i].alpha, backdrop[i]));
    }
    return blends.data();
}

/// Adds the source to the alpha plane, and answers its share in what each pixel is then.
const std::uint8_t* SPixelPipe::addAlphas(const Span& span, const std::uint8_t* alphas) {
    const std::size_t count = span.length;
    std::uint8_t* const plane = target_.alphaRow(span.y) + span.x;
    if (!alphas) {
        std::fill_n(plane, count, fullByte);
        return nullptr;
    }
    const std::uint8_t* const backdrop = backdropAlphas(span);
    std::uint8_t* const shares = alphas_.data();
    // The plane gets its new alpha first, since the share is measured against that. A source alpha
    // of 128 over nothing gives 128 * 255 / 128 = 255, so the colour there is replaced; over a
    // full alpha it stays 128. The shares may overwrite `alphas` in place, as each is read before
    // it is written.
    for (std::size_t i = 0; i < count; ++i) plane[i] = uniteAlphas(alphas[i], plane[i]);
    for (std::size_t i = 0; i < count; ++i) {
        const float whole = std::max<int>(uniteAlphas(plane[i], backdrop[i]), 1);
        shares[i] = static_cast<std::uint8_t>(alphas[i] * float{fullByte} / whole + 0.5f);
    }
    return shares;
}

void SPixelPipe::mix(const Span& span, const Rgba* colors, const std::uint8_t* shares) {
    std::uint8_t* const row = target_.row(span.y);
    const bool oneBit = target_.mode() == ModeMono1;
    // One-bit pixels are widened to bytes, mixed there, and brought back to bits by the halftone.
    // spare_ is free for this, as the shares lie in alphas_ or in the span's coverage by now.
    if (oneBit) widenBits(row, span.x, span.length, spare_.data());
    withLayout(target_.mode(), [&](auto layout) {
        std::uint8_t* const pixels = oneBit ? spare_.data() : row + span.x * layout.size;
        if (colors) {
            mixPixels(
                layout, pixels, span.length, [colors](std::size_t i) { return colors[i]; }, shares);
        } else if (!shares) {
            fillPixels(layout, pixels, span.length, color_);
        } else {
            layout.mix(
                pixels, span.length, [color = color_](std::size_t) { return color; }, shares);
        }
    });
    if (oneBit) state_->halftone->halftone(span.x, span.y, spare_.data(), span.length, row);
}

}  // namespace folioport::graphics
