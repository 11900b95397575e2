#pragma once

#include <array>
#include <string>
#include <string_view>

namespace folioport::rtf {

/// Appends two lower-case digits for each byte.
inline void appendHexadecimal(std::string& text, std::string_view bytes) {
    static constexpr auto digits = [] {
        std::array<std::array<char, 2>, 256> table{};
        for (int byte = 0; byte < 256; ++byte)
            table[byte] = {"0123456789abcdef"[byte / 16], "0123456789abcdef"[byte % 16]};
        return table;
    }();
    const std::size_t start = text.size();
    text.resize(start + 2 * bytes.size());
    char* target = text.data() + start;
    for (const char byte : bytes) {
        const std::array<char, 2>& pair = digits[static_cast<unsigned char>(byte)];
        *target++ = pair[0];
        *target++ = pair[1];
    }
}

}  // namespace folioport::rtf
