/*
 * Turns hexadecimal digits into bytes and passes them to addData() in blocks of up to 4096. The
 * digits of one byte may come in two calls, so the first waits in high_, which is -1 when none
 * does.
 */
#include "components/rtf/reader/destinations/HexReader.h"

#include <array>

namespace folioport::rtf {
namespace {

constexpr std::array<signed char, 256> digitValues = [] {
    std::array<signed char, 256> values{};
    values.fill(-1);
    for (int digit = 0; digit < 10; ++digit) values['0' + digit] = static_cast<signed char>(digit);
    for (int digit = 0; digit < 6; ++digit)
        values['a' + digit] = values['A' + digit] = static_cast<signed char>(10 + digit);
    return values;
}();

}  // namespace

// What is no digit is passed over.
void HexReader::executeBytes(std::string_view digits) {
    std::array<char, 4096> block;
    std::size_t count = 0;
    for (const char digit : digits) {
        // Where char is signed, a byte from 0x80 up would be a negative index without the cast.
        const int value = digitValues[static_cast<unsigned char>(digit)];
        if (value < 0) continue;
        if (high_ < 0) {
            high_ = value;
            continue;
        }
        // "4" and then "F" give 4 << 4 | 15 = 0x4F.
        block[count++] = static_cast<char>(high_ << 4 | value);
        high_ = -1;
        if (count == block.size()) {
            addData({block.data(), count});
            count = 0;
        }
    }
    if (count > 0) addData({block.data(), count});
}

}  // namespace folioport::rtf
