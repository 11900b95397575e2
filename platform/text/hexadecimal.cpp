#include "platform/text/hexadecimal.h"

#include <array>
#include <cstring>

namespace folioport {
namespace {

constexpr char hexadecimalDigit(std::uint64_t value, Letters letters) {
    const std::string_view digits = letters == Letters::lowerCase ? "0123456789abcdef" : "0123456789ABCDEF";
    return digits[value % 16];
}

}  // namespace

void appendHexadecimal(std::string& text, std::string_view bytes) {
    static constexpr auto pairs = [] {
        std::array<std::array<char, 2>, 256> table{};
        for (unsigned byte = 0; byte < table.size(); ++byte)
            table[byte] = {hexadecimalDigit(byte / 16, Letters::lowerCase), hexadecimalDigit(byte, Letters::lowerCase)};
        return table;
    }();
    const std::size_t start = text.size();
    text.resize(start + 2 * bytes.size());
    char* target = text.data() + start;
    for (const char byte : bytes) {
        std::memcpy(target, pairs[static_cast<unsigned char>(byte)].data(), 2);
        target += 2;
    }
}

std::string hexadecimal(std::uint64_t number, std::size_t leastDigits, Letters letters) {
    std::string text;
    for (; number > 0 || text.size() < leastDigits; number /= 16) text.insert(0, 1, hexadecimalDigit(number, letters));
    return text;
}

}  // namespace folioport
