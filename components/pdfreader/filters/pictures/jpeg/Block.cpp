/*
 * Turns a block of frequency coefficients into eight rows of eight samples. The coefficients are
 * multiplied by their quantization factors and limited, then transformed in two passes, first
 * along the rows and then along the columns. The first pass adds fraction bits, which stay in the
 * values until sampleOf rounds them off, moves zero to 128 and limits the result to a byte. A
 * block without detail takes a shortcut that gives the same sample as the two passes would.
 */
#include "components/pdfreader/filters/pictures/jpeg/Block.h"

#include <algorithm>

namespace folioport::pdfreader::jpeg {
namespace {

// In 4,096ths; the angles are sixteenths of pi.
constexpr int root2 = 5793, rootHalf = 2896;
constexpr int cos1 = 4017, sin1 = 799, cos3 = 3406, sin3 = 2276, cos6 = 1567, sin6 = 3784;
constexpr int constantBits = 12;
constexpr int fractionBits = 4;  // what the pass over the rows adds to the precision
// Twice what a picture can have, and too little to overflow.
constexpr int largestCoefficient = 4095;

using Line = std::array<int, blockSide>;

constexpr int roundedShift(int value, int bits) { return (value + (1 << (bits - 1))) >> bits; }
constexpr int halfOf(int value) { return roundedShift(value, 1); }

// The value of a line that has nothing behind its first coefficient: that one divided by twice the
// root of 2, so by 8 after both passes. For 80 the first pass gives 453 and the second 160, which
// is 10 without its four fraction bits.
template <int gainedBits>
constexpr int flatValue(int first) {
    return roundedShift(first * root2, constantBits + 2 - gainedBits);
}

// The transform of Loeffler, Ligtenberg and Moschytz. It has no branches, so that eight lines go side by side.
template <int gainedBits>
[[gnu::always_inline]] inline Line transformLine(const Line& c) {
    const auto scaled = [](int product) { return roundedShift(product, constantBits - gainedBits); };
    const int a = scaled(c[0] * root2), b = scaled(c[4] * root2);
    const int p = halfOf(a + b), q = halfOf(a - b);
    const int e = scaled(c[2] * sin6 + c[6] * cos6), f = scaled(c[2] * cos6 - c[6] * sin6);
    // All ones for a line with nothing behind its first value, else 0. The mask then picks
    // flatValue, which rounds once, instead of the sum, which rounds several times; this keeps the
    // result equal to that of the shortcut in inverseTransform.
    const int isFlat = -((c[1] | c[2] | c[3] | c[4] | c[5] | c[6] | c[7]) == 0);
    const auto even = [&](int sum) { return (flatValue<gainedBits>(c[0]) & isFlat) | (halfOf(sum) & ~isFlat); };
    const int u0 = even(p + e), u1 = even(q + f), u2 = even(q - f), u3 = even(p - e);

    const int g = scaled((c[1] - c[7]) * rootHalf), h = scaled((c[1] + c[7]) * rootHalf);
    // These two have the factor 1, so a shift alone brings them to the precision of g and h.
    const int c3 = c[3] << gainedBits, c5 = c[5] << gainedBits;
    const int i = halfOf(g + c5), j = halfOf(h + c3), k = halfOf(g - c5), l = halfOf(h - c3);
    const int w7 = roundedShift(i * sin3 + j * cos3, constantBits),
              w4 = roundedShift(i * cos3 - j * sin3, constantBits);
    const int w6 = roundedShift(l * sin1 + k * cos1, constantBits),
              w5 = roundedShift(l * cos1 - k * sin1, constantBits);
    return {u0 + w7, u1 + w6, u2 + w5, u3 + w4, u3 - w4, u2 - w5, u1 - w6, u0 - w7};
}

// Takes values that lie eight apart. That suits both passes: a block lies column by column, while
// the first pass stores its results row by row.
Line lineAcross(const int* values) {
    Line line;
    for (int index = 0; index < blockSide; ++index) line[index] = values[index * blockSide];
    return line;
}

// The product of a signed and an unsigned 16-bit number still fits an int, so the limit can come
// after the multiplication.
int dequantized(int coefficient, int factor) {
    return std::min(std::max(coefficient * factor, -largestCoefficient), largestCoefficient);
}

// The limit on the coefficients keeps the sum within 16 bits. A value of -3,000 gives 128 - 187,
// which becomes 0.
std::uint8_t sampleOf(int value) {
    const std::int16_t sample = 128 + roundedShift(value, fractionBits);
    return std::min<std::int16_t>(std::max<std::int16_t>(sample, 0), 255);
}

bool hasDetail(const Block& block) {
    static constexpr Block none{};
    return !std::equal(block.begin() + 1, block.end(), none.begin());
}

}  // namespace

void inverseTransform(const Block& block, const Quantization& quantization, std::uint8_t* samples, std::size_t stride) {
    if (!hasDetail(block)) {
        const std::uint8_t sample =
            sampleOf(flatValue<0>(flatValue<fractionBits>(dequantized(block[0], quantization[0]))));
        for (int y = 0; y < blockSide; ++y) std::fill_n(samples + y * stride, blockSide, sample);
        return;
    }
    int columns[blockSize], rows[blockSize], results[blockSize];
    for (int index = 0; index < blockSize; ++index) columns[index] = dequantized(block[index], quantization[index]);
    for (int y = 0; y < blockSide; ++y) {
        const Line row = transformLine<fractionBits>(lineAcross(columns + y));
        for (int x = 0; x < blockSide; ++x) rows[y * blockSide + x] = row[x];
    }
    for (int x = 0; x < blockSide; ++x) {
        const Line column = transformLine<0>(lineAcross(rows + x));
        for (int y = 0; y < blockSide; ++y) results[y * blockSide + x] = column[y];
    }
    std::uint8_t bytes[blockSize];
    std::ranges::transform(results, bytes, sampleOf);
    for (int y = 0; y < blockSide; ++y) std::copy_n(bytes + y * blockSide, blockSide, samples + y * stride);
}

}  // namespace folioport::pdfreader::jpeg
