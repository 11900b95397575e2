#pragma once

#include <cstdint>
#include <string_view>

namespace folioport {

/// FNV-1a: made while compiling too, so that a `switch` can choose by a name. No defence against chosen input.
using TextHash = std::uint64_t;

inline constexpr TextHash emptyTextHash = 0xCBF29CE484222325;

constexpr TextHash addToHash(TextHash hash, char byte) {
    return (hash ^ static_cast<unsigned char>(byte)) * 0x100000001B3;
}

constexpr TextHash textHash(std::string_view text) {
    TextHash hash = emptyTextHash;
    for (char byte : text) hash = addToHash(hash, byte);
    return hash;
}

}  // namespace folioport
