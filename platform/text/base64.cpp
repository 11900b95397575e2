#include "platform/text/base64.h"

#include <array>
#include <cstdint>

namespace folioport {

namespace {

constexpr std::string_view alphabet = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
constexpr std::uint32_t noDigit = 1 << 24;

/// For each place of a group of four: the digit's bits where they belong, `noDigit` for other characters.
constexpr auto digits = [] {
    std::array<std::array<std::uint32_t, 256>, 4> tables{};
    for (auto& table : tables) table.fill(noDigit);
    for (std::uint32_t value = 0; value < 64; ++value) {
        for (int place = 0; place < 4; ++place) {
            tables[place][static_cast<unsigned char>(alphabet[value])] = value << (18 - 6 * place);
        }
    }
    return tables;
}();

}  // namespace

bool isBase64Digit(char character) { return digits[0][static_cast<unsigned char>(character)] != noDigit; }

std::string encodeBase64(std::string_view bytes) {
    std::string text;
    text.reserve(bytes.size() * 4 / 3 + 4);
    for (std::size_t at = 0; at < bytes.size(); at += 3) {
        std::uint32_t group = 0;
        for (std::size_t byte = 0; byte < 3; ++byte) {
            group = group << 8 | (at + byte < bytes.size() ? static_cast<unsigned char>(bytes[at + byte]) : 0);
        }
        for (std::size_t place = 0; place < 4; ++place) {
            text += at + place > bytes.size() ? '=' : alphabet[group >> (18 - 6 * place) & 63];
        }
    }
    return text;
}

std::string decodeBase64(std::string_view text) {
    text = text.substr(0, text.find('='));
    std::string bytes(text.size() / 4 * 3 + 3, '\0');
    char* out = bytes.data();
    const auto* at = reinterpret_cast<const unsigned char*>(text.data());
    const auto* const end = at + text.size();
    const auto write = [&](std::uint32_t group) {
        out[0] = static_cast<char>(group >> 16);
        out[1] = static_cast<char>(group >> 8);
        out[2] = static_cast<char>(group);
    };
    while (true) {
        for (; end - at >= 4; at += 4, out += 3) {
            const std::uint32_t group = digits[0][at[0]] | digits[1][at[1]] | digits[2][at[2]] | digits[3][at[3]];
            if (group & noDigit) break;
            write(group);
        }
        // One group with something else between its digits, or the last.
        std::uint32_t group = 0;
        int count = 0;
        for (; at != end && count < 4; ++at) {
            const std::uint32_t digit = digits[3][*at];
            if (digit != noDigit) group |= digit << (18 - 6 * count++);
        }
        write(group);
        out += count > 1 ? count - 1 : 0;
        if (count < 4) break;
    }
    bytes.resize(out - bytes.data());
    return bytes;
}

}  // namespace folioport
