#pragma once

#include <cstddef>
#include <cstdlib>
#include <filesystem>
#include <memory>
#include <span>
#include <stop_token>

#include "graphics/drawing/DrawingState.h"
#include "graphics/raster/PixelBox.h"
#include "graphics/raster/RasterResult.h"

namespace folioport::graphics {

enum SColorMode {
    ModeMono1,  // the first pixel in the highest bit; 1 is white
    ModeMono8,
    ModeRGB8,
    ModeBGR8,
    ModeBGR32  // as in a frame; the fourth byte becomes 255 where something is painted
};

/// The pixels that the raster engine paints, with an alpha plane beside them if asked for. Colours are never
/// premultiplied.
class SBitmap {
public:
    static constexpr std::int64_t maximumPixels = 250'000'000;

    /// The pixels are 0 at first, at no cost where none is painted. Rows are padded to a multiple of `rowPad` bytes. A
    /// bitmap that is too large has no pixels, and tells so by status().
    SBitmap(std::int32_t width, std::int32_t height, std::int32_t rowPad, SColorMode mode, bool withAlpha,
            bool topDown = true);
    /// Lies over rows that somebody else owns. An alpha plane is its own.
    SBitmap(std::int32_t width, std::int32_t height, SColorMode mode, std::uint8_t* topRow, std::ptrdiff_t rowSize,
            bool withAlpha = false);

    /// RasterOk, or RasterNoMemory.
    RasterResult status() const { return status_; }
    std::int32_t width() const { return width_; }
    std::int32_t height() const { return height_; }
    PixelBox box() const { return {0, 0, width_, height_}; }
    SColorMode mode() const { return mode_; }
    /// From one row to the next; negative when the top row is stored last.
    std::ptrdiff_t rowSize() const { return rowSize_; }
    std::uint8_t* row(std::int32_t y) { return topRow_ + y * rowSize_; }
    const std::uint8_t* row(std::int32_t y) const { return topRow_ + y * rowSize_; }
    bool hasAlpha() const { return alpha_ != nullptr; }
    std::uint8_t* alphaRow(std::int32_t y) { return alpha_.get() + std::ptrdiff_t{y} * width_; }
    const std::uint8_t* alphaRow(std::int32_t y) const { return alpha_.get() + std::ptrdiff_t{y} * width_; }

    /// Leaves `color` as it is for a place outside. Gray comes as three equal components.
    void getPixel(std::int32_t x, std::int32_t y, Rgba& color) const;
    /// 255 without an alpha plane. The place must lie inside.
    std::uint8_t getAlpha(std::int32_t x, std::int32_t y) const { return hasAlpha() ? alphaRow(y)[x] : 255; }
    /// Colour and alpha of the pixels from (x, y) to the right, which must lie inside.
    void readPixels(std::int32_t x, std::int32_t y, std::span<Rgba> colors) const;
    /// Stores them as they are; a one-bit pixel is white from a gray of 128 on.
    void writePixels(std::int32_t x, std::int32_t y, std::span<const Rgba> colors);

    /// These leave out the alpha plane. After a failure there is no new file.
    RasterResult writePNM(const std::filesystem::path& file) const;
    RasterResult writeJPEG(const std::filesystem::path& file) const;
    /// Throws Cancelled after a stop request.
    RasterResult writeBMP(const std::filesystem::path& file, const std::stop_token& stop = {}) const;

private:
    struct Free {
        void operator()(std::uint8_t* bytes) const { std::free(bytes); }
    };
    using Plane = std::unique_ptr<std::uint8_t[], Free>;

    static Plane makePlane(std::size_t rowSize, std::size_t height);

    RasterResult status_ = RasterOk;
    std::int32_t width_ = 0;
    std::int32_t height_ = 0;
    SColorMode mode_;
    std::ptrdiff_t rowSize_ = 0;
    std::uint8_t* topRow_ = nullptr;
    Plane pixels_;
    Plane alpha_;
};

/// The bytes that so many pixels take, without padding.
std::size_t bytesOfRow(SColorMode mode, std::int32_t width);

}  // namespace folioport::graphics
