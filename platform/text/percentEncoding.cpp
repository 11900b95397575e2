#include "platform/text/percentEncoding.h"

#include <charconv>
#include <cstdint>

#include "platform/text/hexadecimal.h"

namespace folioport {

std::string percentEncoded(char byte) {
    return '%' + hexadecimal(static_cast<unsigned char>(byte), 2, Letters::upperCase);
}

std::string percentEncoded(std::string_view address, std::string_view characters) {
    std::string encoded;
    for (const char byte : address) {
        if (characters.find(byte) == std::string_view::npos) {
            encoded += byte;
        } else {
            encoded += percentEncoded(byte);
        }
    }
    return encoded;
}

std::string addressOfName(std::string_view name) {
    constexpr std::string_view plain = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789-._";
    std::string address;
    for (const char byte : name)
        address += plain.find(byte) == plain.npos ? percentEncoded(byte) : std::string(1, byte);
    return address;
}

std::string percentDecoded(std::string_view text, char sign) {
    std::string decoded;
    for (std::size_t i = 0; i < text.size(); ++i) {
        const std::string_view digits = text.substr(i + 1, 2);
        const char* const end = digits.data() + digits.size();
        std::uint8_t byte = 0;
        if (text[i] == sign && digits.size() == 2 && std::from_chars(digits.data(), end, byte, 16).ptr == end) {
            decoded += static_cast<char>(byte);
            i += 2;
        } else {
            decoded += text[i];
        }
    }
    return decoded;
}

}  // namespace folioport
