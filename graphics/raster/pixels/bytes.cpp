/*
 * Spreads the bits of a row into bytes through a table built at compile time, so that whole bytes
 * of the row take one copy of eight.
 */
#include "graphics/raster/pixels/bytes.h"

#include <cstring>

namespace folioport::graphics {
namespace {

constexpr auto widenedBytes = [] {
    std::array<std::array<std::uint8_t, 8>, 256> table{};
    for (std::size_t byte = 0; byte < table.size(); ++byte) {
        for (std::size_t bit = 0; bit < 8; ++bit) table[byte][bit] = byte & (0x80 >> bit) ? fullByte : 0;
    }
    return table;
}();

}  // namespace

// Single bits lead up to a byte boundary and follow the last whole byte: from bit 6, a count of 12
// takes 2, 8 and 2.
void widenBits(const std::uint8_t* row, std::size_t first, std::size_t count, std::uint8_t* bytes) {
    const std::size_t end = first + count;
    std::size_t bit = first;
    for (; bit < end && bit % 8 != 0; ++bit) *bytes++ = widenedBytes[row[bit / 8]][bit % 8];
    for (; bit + 8 <= end; bit += 8, bytes += 8) std::memcpy(bytes, widenedBytes[row[bit / 8]].data(), 8);
    for (; bit < end; ++bit) *bytes++ = widenedBytes[row[bit / 8]][bit % 8];
}

}  // namespace folioport::graphics
