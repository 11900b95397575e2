/*
 * Allocates or wraps the pixel rows, and moves colours between them and Rgba. One-bit rows are
 * handled bit by bit, the other modes through the layout that withLayout() picks. The first
 * constructor starts from the failed status and sets the size only once every plane exists, so a
 * failed bitmap is empty.
 */
#include "graphics/raster/pixels/SBitmap.h"

#include <new>

#include "graphics/raster/pixels/pixelLayouts.h"
#include "platform/memory/largeBuffers.h"

namespace folioport::graphics {

std::size_t bytesOfRow(SColorMode mode, std::int32_t width) {
    std::size_t bytes = (static_cast<std::size_t>(width) + 7) / 8;
    if (mode != ModeMono1) withLayout(mode, [&](auto layout) { bytes = width * layout.size; });
    return bytes;
}

SBitmap::Plane SBitmap::makePlane(std::size_t rowSize, std::size_t height) {
    Plane plane(static_cast<std::uint8_t*>(std::calloc(height, rowSize)));
    preferLargePages(plane.get(), rowSize * height);
    return plane;
}

SBitmap::SBitmap(std::int32_t width, std::int32_t height, std::int32_t rowPad, SColorMode mode, bool withAlpha,
                 bool topDown)
    : status_(RasterNoMemory), mode_(mode) {
    // The product is taken in 64 bits. Width and height are tested on their own too, since with
    // the other at 0 the product says nothing.
    const std::int64_t count = std::int64_t{width} * height;
    if (width < 0 || height < 0 || std::max<std::int64_t>({count, width, height}) > maximumPixels) return;
    // Five RGB8 pixels take 15 bytes, which a pad of 4 rounds up to 16. A pad below 1 counts as 1,
    // so nothing is divided by zero.
    const std::ptrdiff_t pad = std::max(rowPad, 1), rowSize = (bytesOfRow(mode, width) + pad - 1) / pad * pad;
    pixels_ = makePlane(rowSize, height);
    if (withAlpha) alpha_ = makePlane(width, height);
    if (!pixels_ || (withAlpha && !alpha_)) return;

    status_ = RasterOk;
    width_ = width;
    height_ = height;
    rowSize_ = topDown ? rowSize : -rowSize;
    // Stored bottom up, three rows of 16 bytes have their top row at byte 32, and the negative
    // step leads back to byte 0.
    topRow_ = pixels_.get() + (topDown ? 0 : std::max(height - 1, 0) * rowSize);
}

SBitmap::SBitmap(std::int32_t width, std::int32_t height, SColorMode mode, std::uint8_t* topRow, std::ptrdiff_t rowSize,
                 bool withAlpha)
    : width_(width), height_(height), mode_(mode), rowSize_(rowSize), topRow_(topRow) {
    // pixels_ stays empty here, so the destructor doesn't free the rows of somebody else.
    if (withAlpha) alpha_ = makePlane(width, height);
    if (withAlpha && !alpha_) status_ = RasterNoMemory;
}

void SBitmap::getPixel(std::int32_t x, std::int32_t y, Rgba& color) const {
    if (x >= 0 && x < width_ && y >= 0 && y < height_) readPixels(x, y, {&color, 1});
}

void SBitmap::readPixels(std::int32_t x, std::int32_t y, std::span<Rgba> colors) const {
    const std::uint8_t* const pixels = row(y);
    if (mode_ == ModeMono1) {
        for (std::size_t i = 0; i < colors.size(); ++i) {
            const std::uint8_t gray = isBitSet(pixels, x + i) ? fullByte : 0;
            colors[i] = {gray, gray, gray};
        }
    } else {
        withLayout(mode_, [=](auto layout) {
            for (std::size_t i = 0; i < colors.size(); ++i) colors[i] = layout.read(pixels + (x + i) * layout.size);
        });
    }
    if (!hasAlpha()) return;
    const std::uint8_t* alpha = alphaRow(y) + x;
    for (Rgba& color : colors) color.alpha = *alpha++;
}

void SBitmap::writePixels(std::int32_t x, std::int32_t y, std::span<const Rgba> colors) {
    std::uint8_t* const pixels = row(y);
    if (mode_ == ModeMono1) {
        for (std::size_t i = 0; i < colors.size(); ++i) setBit(pixels, x + i, grayOf(colors[i]) > fullByte / 2);
    } else {
        withLayout(mode_, [=](auto layout) {
            for (std::size_t i = 0; i < colors.size(); ++i) layout.write(pixels + (x + i) * layout.size, colors[i]);
        });
    }
    if (hasAlpha()) std::ranges::transform(colors, alphaRow(y) + x, &Rgba::alpha);
}

}  // namespace folioport::graphics
