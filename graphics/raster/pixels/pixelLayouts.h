#pragma once

#include <bit>
#include <cstring>

#include "graphics/raster/pixels/SBitmap.h"
#include "graphics/raster/pixels/bytes.h"

// How the pixels of each colour mode lie in memory. Loops over spans are written once, for any layout, and compiled for
// each.

namespace folioport::graphics {

struct GrayLayout {
    static constexpr std::size_t size = 1;

    static Rgba read(const std::uint8_t* pixel) { return {*pixel, *pixel, *pixel}; }
    static void write(std::uint8_t* pixel, Rgba color) { *pixel = grayOf(color); }
    static void mix(std::uint8_t* pixel, Rgba color, std::uint8_t share) {
        *pixel = mixBytes(*pixel, grayOf(color), share);
    }
};

template <std::size_t red, std::size_t blue>
struct ThreeByteLayout {
    static constexpr std::size_t size = 3;

    static Rgba read(const std::uint8_t* pixel) { return {pixel[red], pixel[1], pixel[blue]}; }
    static void write(std::uint8_t* pixel, Rgba color) {
        pixel[red] = color.red;
        pixel[1] = color.green;
        pixel[blue] = color.blue;
    }
    static void mix(std::uint8_t* pixel, Rgba color, std::uint8_t share) {
        pixel[red] = mixBytes(pixel[red], color.red, share);
        pixel[1] = mixBytes(pixel[1], color.green, share);
        pixel[blue] = mixBytes(pixel[blue], color.blue, share);
    }
};

/// Works on a whole pixel as one number.
struct FrameLayout {
    static_assert(std::endian::native == std::endian::little);
    static constexpr std::size_t size = 4;
    static constexpr std::uint32_t fourthByte = 0xFF000000;
    static constexpr std::uint32_t evenBytes = 0x00FF00FF;

    static Rgba read(const std::uint8_t* pixel) { return {pixel[2], pixel[1], pixel[0]}; }
    static void write(std::uint8_t* pixel, Rgba color) {
        const std::uint32_t word = wordOf(color);
        std::memcpy(pixel, &word, size);
    }
    static void mix(std::uint8_t* pixel, Rgba color, std::uint8_t share) {
        std::uint32_t word;
        std::memcpy(&word, pixel, size);
        const std::uint32_t source = wordOf(color);
        word = mixEvenBytes(word, source, share) | mixEvenBytes(word >> 8, source >> 8, share) << 8;
        word |= share != 0 ? fourthByte : 0;
        std::memcpy(pixel, &word, size);
    }

private:
    static std::uint32_t wordOf(Rgba color) {
        const auto rgba = std::bit_cast<std::uint32_t>(color);
        return std::rotl(rgba & evenBytes, 16) | (rgba & ~evenBytes) | fourthByte;
    }
    /// mixBytes() for two at once.
    static std::uint32_t mixEvenBytes(std::uint32_t from, std::uint32_t to, std::uint32_t share) {
        const std::uint32_t sums = (from & evenBytes) * (fullByte - share) + (to & evenBytes) * share + 0x00800080;
        return (sums + (sums >> 8 & evenBytes)) >> 8 & evenBytes;
    }
};

/// Calls `work` with the layout of a mode. One-bit pixels are worked on as gray, after widenBits().
template <class Work>
void withLayout(SColorMode mode, Work&& work) {
    switch (mode) {
        case ModeMono1:
        case ModeMono8: return work(GrayLayout());
        case ModeRGB8: return work(ThreeByteLayout<0, 2>());
        case ModeBGR8: return work(ThreeByteLayout<2, 0>());
        case ModeBGR32: return work(FrameLayout());
    }
}

}  // namespace folioport::graphics
