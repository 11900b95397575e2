#pragma once

#include <cstdint>

#include "graphics/drawing/DrawingState.h"

// Arithmetic on bytes that stand for shares from 0 to 1.

namespace folioport::graphics {

inline constexpr std::uint8_t fullByte = 255;

/// A product of two bytes, divided by 255 and rounded. All stays in 16 bits, so that loops vectorise well.
constexpr std::uint8_t byteScale(unsigned product) {
    const auto rounded = static_cast<std::uint16_t>(product + 128);
    return static_cast<std::uint16_t>(rounded + (rounded >> 8)) >> 8;
}

constexpr std::uint8_t mixBytes(std::uint8_t from, std::uint8_t to, std::uint8_t share) {
    return byteScale(from * (fullByte - share) + to * share);
}

/// The result is opaque.
constexpr Rgba mixColors(Rgba from, Rgba to, std::uint8_t share) {
    return {mixBytes(from.red, to.red, share), mixBytes(from.green, to.green, share),
            mixBytes(from.blue, to.blue, share)};
}

/// The alpha of one layer over another.
constexpr std::uint8_t uniteAlphas(std::uint8_t one, std::uint8_t other) {
    return one + other - byteScale(one * other);
}

constexpr std::uint8_t byteOfShare(double share) {
    return share > 0 ? static_cast<std::uint8_t>(std::min(share, 1.0) * fullByte + 0.5) : 0;
}

/// With the weights 0.3, 0.59 and 0.11.
constexpr int luminosityOf(int red, int green, int blue) { return (77 * red + 151 * green + 28 * blue + 128) >> 8; }
constexpr std::uint8_t grayOf(Rgba color) { return luminosityOf(color.red, color.green, color.blue); }

/// The products of two rows of shares; null stands for a row of full ones. The result lies in `scratch` if need be,
/// which may be the first row.
inline const std::uint8_t* multiplyShares(const std::uint8_t* one, const std::uint8_t* other, std::size_t count,
                                          std::uint8_t* scratch) {
    if (!one || !other) return one ? one : other;
    for (std::size_t i = 0; i < count; ++i) scratch[i] = byteScale(one[i] * other[i]);
    return scratch;
}

/// Bit 0 of a row is the highest of its first byte.
constexpr bool isBitSet(const std::uint8_t* row, std::size_t bit) { return row[bit / 8] & (0x80 >> bit % 8); }
constexpr void setBit(std::uint8_t* row, std::size_t bit, bool value) {
    const unsigned mask = 0x80 >> bit % 8;
    row[bit / 8] = value ? row[bit / 8] | mask : row[bit / 8] & ~mask;
}

/// Makes a byte of 0 or 255 of each of `count` bits, from the bit `first` of a row on.
void widenBits(const std::uint8_t* row, std::size_t first, std::size_t count, std::uint8_t* bytes);

}  // namespace folioport::graphics
