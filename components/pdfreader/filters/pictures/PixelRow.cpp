/*
 * Works on one row of pixels whose components lie one after the other, each `width_` samples long.
 * Colours are converted or inverted in place in that form, and `interleave` then writes them pixel
 * by pixel to the target, which needs room for the whole row.
 */
#include "components/pdfreader/filters/pictures/PixelRow.h"

#include <algorithm>

namespace folioport::pdfreader {
namespace {

// With a count that is known at compile time the inner loop disappears.
void interleaveSamples(const std::uint8_t* samples, std::size_t width, auto count, std::uint8_t* __restrict target) {
    // With a width of 4 and 3 components, pixel 1 takes samples 1, 5 and 9.
    for (std::size_t x = 0; x < width; ++x) {
        for (std::size_t index = 0; index < count; ++index) *target++ = samples[index * width + x];
    }
}

}  // namespace

void PixelRow::convertYccToRgb() {
    // 1.402, 0.344, 0.714 and 1.772 in 65,536ths, less whole numbers, so that all factors have 16 bits.
    constexpr std::int16_t redOfCr = 91881 - 65536, greenOfCb = -22553, greenOfCr = 65536 - 46802;
    constexpr std::int16_t blueOfCb = 116130 - 2 * 65536;
    // Adding half before the shift rounds to the nearest. The whole numbers missing from the
    // factors are added below: for y = 100 and cr = 100, red is 100 + 100 + 40 = 240.
    const auto rounded = [](int product) -> std::int16_t { return (product + 32768) >> 16; };
    const auto clipped = [](std::int16_t sample) {
        return std::min<std::int16_t>(std::max<std::int16_t>(sample, 0), 255);
    };
    std::uint8_t *first = component(0).data(), *second = component(1).data(), *third = component(2).data();
    for (std::size_t x = 0, width = width_; x < width; ++x) {
        // All three samples are read before the first is overwritten.
        const std::int16_t y = first[x], cb = second[x] - 128, cr = third[x] - 128;
        first[x] = clipped(y + cr + rounded(redOfCr * cr));
        second[x] = clipped(y - cr + rounded(greenOfCb * cb + greenOfCr * cr));
        third[x] = clipped(y + 2 * cb + rounded(blueOfCb * cb));
    }
}

void PixelRow::invertColors() {
    // A fourth component stays as it is.
    for (std::uint8_t& sample : std::span(samples_).first(3 * width_)) sample = ~sample;
}

void PixelRow::interleave(std::uint8_t* target) const {
    switch (const std::size_t count = size() / width_) {
        case 1: std::ranges::copy(samples_, target); break;
        case 3: interleaveSamples(samples_.data(), width_, std::integral_constant<std::size_t, 3>(), target); break;
        case 4: interleaveSamples(samples_.data(), width_, std::integral_constant<std::size_t, 4>(), target); break;
        default: interleaveSamples(samples_.data(), width_, count, target);
    }
}

}  // namespace folioport::pdfreader
