#pragma once

#include <string>
#include <string_view>

#include "platform/text/hexadecimal.h"

namespace folioport::common {

/// The text of a name as a string of CSS, which may also stand in markup and in a `style` attribute.
inline std::string cssString(std::string_view text) {
    constexpr std::size_t longestEscape = 6;  // so that no digit behind it can belong to it
    constexpr std::string_view plain = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789 -_.";
    std::string quoted = "'";
    for (const unsigned char byte : text) {
        if (byte >= 0x80 || plain.find(static_cast<char>(byte)) != plain.npos) {
            quoted += static_cast<char>(byte);
        } else {
            quoted += '\\' + hexadecimal(byte, longestEscape, Letters::lowerCase) + ' ';
        }
    }
    return quoted += '\'';
}

}  // namespace folioport::common
