#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>

namespace folioport {

/// Reads a number of up to four bytes whose highest byte comes first. Bytes behind the end count as 0.
inline std::uint32_t bigEndianAt(std::string_view bytes, std::size_t position, int size = 4) {
    std::uint32_t number = 0;
    for (std::size_t index = position; index < position + size; ++index) {
        number = number << 8 | (index < bytes.size() ? static_cast<unsigned char>(bytes[index]) : 0);
    }
    return number;
}

inline void appendBigEndian(std::string& bytes, std::uint32_t number, int size = 4) {
    while (size-- > 0) bytes += static_cast<char>(number >> 8 * size);
}

/// Overwrites bytes that are there.
inline void putBigEndian(std::string& bytes, std::size_t position, std::uint32_t number, int size = 4) {
    while (size-- > 0) bytes.at(position++) = static_cast<char>(number >> 8 * size);
}

}  // namespace folioport
