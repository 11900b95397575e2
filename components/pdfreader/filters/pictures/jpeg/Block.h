#pragma once

#include <array>
#include <cstddef>
#include <cstdint>

namespace folioport::pdfreader::jpeg {

constexpr int blockSide = 8;
constexpr int blockSize = blockSide * blockSide;

/// Both lie column by column, so that the transform takes all rows at once.
using Block = std::array<std::int16_t, blockSize>;
using Quantization = std::array<std::uint16_t, blockSize>;

/// Where the values go, in the order in which a file has them.
constexpr auto zigzag = [] {
    std::array<std::uint8_t, blockSize> places{};
    auto place = places.begin();
    for (int diagonal = 0; diagonal < 2 * blockSide - 1; ++diagonal) {
        for (int step = 0; step <= diagonal; ++step) {
            const int row = diagonal % 2 ? step : diagonal - step;
            const int column = diagonal - row;
            if (row < blockSide && column < blockSide) *place++ = column * blockSide + row;
        }
    }
    return places;
}();

/// Writes the block's samples, in rows that lie `stride` bytes apart.
void inverseTransform(const Block& block, const Quantization& quantization, std::uint8_t* samples, std::size_t stride);

}  // namespace folioport::pdfreader::jpeg
