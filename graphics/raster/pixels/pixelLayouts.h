/*
 * Lets drawing code be written once as a template and compiled for each way pixels lie in memory.
 * withLayout() picks the layout of a mode and hands it to the caller's work, whose loops then
 * needn't ask for the mode again. The layouts hold no data and offer the same static members, so
 * one can stand in for another. FrameLayout repeats the rounding of mixBytes() on vectors.
 */
#pragma once

#include <bit>
#include <cstring>

#include "graphics/raster/pixels/SBitmap.h"
#include "graphics/raster/pixels/bytes.h"

// How the pixels of each colour mode lie in memory. Each layout reads and writes a pixel, and mixes a span:
// `colorAt(i)` goes into pixel i by its share.

namespace folioport::graphics {

struct GrayLayout {
    static constexpr std::size_t size = 1;

    static Rgba read(const std::uint8_t* pixel) { return {*pixel, *pixel, *pixel}; }
    static void write(std::uint8_t* pixel, Rgba color) { *pixel = grayOf(color); }
    template <class ColorAt>
    static void mix(std::uint8_t* __restrict pixels, std::size_t count, ColorAt colorAt, const std::uint8_t* shares) {
        for (std::size_t i = 0; i < count; ++i) pixels[i] = mixBytes(pixels[i], grayOf(colorAt(i)), shares[i]);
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
    template <class ColorAt>
    static void mix(std::uint8_t* __restrict pixels, std::size_t count, ColorAt colorAt, const std::uint8_t* shares) {
        for (std::size_t i = 0; i < count; ++i, pixels += size) {
            // A share of 0 skips the pixel without calling `colorAt`. The other layouts call it
            // for every i below `count`, so it must have an answer for each.
            if (shares[i] != 0) write(pixels, mixColors(read(pixels), colorAt(i), shares[i]));
        }
    }
};

/// Works on whole pixels as numbers, and mixes four at once.
struct FrameLayout {
    static_assert(std::endian::native == std::endian::little);
    static constexpr std::size_t size = 4;

    static Rgba read(const std::uint8_t* pixel) { return {pixel[2], pixel[1], pixel[0]}; }
    static void write(std::uint8_t* pixel, Rgba color) {
        const std::uint32_t word = swapped(std::bit_cast<std::uint32_t>(color));
        std::memcpy(pixel, &word, size);
    }

    template <class ColorAt>
    static void mix(std::uint8_t* pixels, std::size_t count, ColorAt colorAt, const std::uint8_t* shares) {
        const auto wordAt = [&](std::size_t i) { return std::bit_cast<std::uint32_t>(colorAt(i)); };
        std::size_t i = 0;
        for (; i + 4 <= count; i += 4) {
            std::uint32_t fourShares;
            // Loaded as one little-endian number, the share of pixel i is the lowest byte, which
            // mixWords() pairs with the first pixel.
            std::memcpy(&fourShares, shares + i, sizeof fourShares);
            mixWords<4>(pixels + i * size, Words{wordAt(i), wordAt(i + 1), wordAt(i + 2), wordAt(i + 3)}, fourShares);
        }
        // The last one to three pixels go singly, and only their own four bytes are copied, so
        // what lies behind the span stays untouched.
        for (; i < count; ++i) mixWords<1>(pixels + i * size, Words{wordAt(i)}, shares[i]);
    }

private:
    using Words = std::uint32_t __attribute__((vector_size(16)));
    using Halves = std::uint16_t __attribute__((vector_size(16)));
    using Bytes = std::uint8_t __attribute__((vector_size(16)));
    static constexpr std::uint32_t fourthByte = 0xFF000000;

    /// From an Rgba to a pixel.
    template <class Word>
    static Word swapped(Word rgba) {
        // Exchanges the first and third bytes: red 0x11, green 0x22 and blue 0x33 come as 0x332211
        // in the low bytes and leave as 0xFF112233, which lies in memory as 33 22 11 FF.
        return (rgba & 0xFF) << 16 | (rgba & 0xFF00) | (rgba >> 16 & 0xFF) | fourthByte;
    }

    /// `packedShares` has a byte for each pixel.
    template <std::size_t count>
    static void mixWords(std::uint8_t* pixels, Words colors, std::uint32_t packedShares) {
        Words words{};
        std::memcpy(&words, pixels, count * size);
        const Bytes packed = Bytes(Words{packedShares});
        // Zero bytes slipped in between widen the shares to 16 bits. Each is then doubled, since a
        // pixel fills two halves.
        const Halves widened =
            Halves(__builtin_shufflevector(packed, Bytes{}, 0, 16, 1, 17, 2, 18, 3, 19, 4, 20, 5, 21, 6, 22, 7, 23));
        const Halves shares = __builtin_shufflevector(widened, widened, 0, 0, 1, 1, 2, 2, 3, 3);
        const auto mixed = [shares](Halves from, Halves to) {  // as mixBytes() does
            // At most 255 * 255 + 128 = 65153, and 65407 after the next addition, so 16 bits are
            // enough. From 0 to 255 by share 128 gives 32768, then 32896 >> 8 = 128.
            const Halves sums = from * (fullByte - shares) + to * shares + 128;
            return (sums + (sums >> 8)) >> 8;
        };
        const Halves from = Halves(words), to = Halves(swapped(colors));
        // Even and odd bytes are mixed apart to leave room for the products. The fourth byte
        // becomes 0xFF wherever the share isn't 0, however small; with share 0 all four bytes
        // stay.
        words =
            Words(mixed(from & 0xFF, to & 0xFF) | mixed(from >> 8, to >> 8) << 8) | (Words(shares != 0) & fourthByte);
        std::memcpy(pixels, &words, count * size);
    }
};

/// Calls `work` with the layout of a mode. One-bit pixels are worked on as gray, after widenBits().
template <class Work>
void withLayout(SColorMode mode, Work&& work) {
    // A value without a case returns without calling `work`.
    switch (mode) {
        case ModeMono1:
        case ModeMono8: return work(GrayLayout());
        case ModeRGB8: return work(ThreeByteLayout<0, 2>());
        case ModeBGR8: return work(ThreeByteLayout<2, 0>());
        case ModeBGR32: return work(FrameLayout());
    }
}

}  // namespace folioport::graphics
