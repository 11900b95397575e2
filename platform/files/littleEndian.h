#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>

namespace folioport {

/// Reads a number whose lowest byte comes first, as most file formats have it. Bytes behind the end count as 0.
template <class Number = std::uint32_t>
Number numberAt(std::string_view bytes, std::size_t position, int size = sizeof(Number)) {
    Number number = 0;
    for (int index = 0; index < size && position + index < bytes.size(); ++index) {
        number |= Number{static_cast<unsigned char>(bytes[position + index])} << 8 * index;
    }
    return number;
}

inline std::u16string utf16Units(std::string_view bytes) {
    std::u16string units(bytes.size() / 2, 0);
    for (std::size_t index = 0; index < units.size(); ++index) units[index] = numberAt(bytes, 2 * index, 2);
    return units;
}

inline void appendNumber(std::string& bytes, std::uint64_t number, int size = 4) {
    for (int index = 0; index < size; ++index) bytes += static_cast<char>(number >> 8 * index);
}

}  // namespace folioport
