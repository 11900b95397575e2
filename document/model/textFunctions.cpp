/*
 * Reads numbers and colours from text leniently: input that can't be read gives an unset number or
 * zero digits instead of an error.
 */
#include "document/model/textFunctions.h"

#include <charconv>

#include "platform/text/numbers.h"
#include "platform/text/utf8.h"

namespace folioport::document {

Number StringToInt(std::string_view text, int base) {
    const std::optional<std::int32_t> number = leadingNumberIfAny(text, base);
    return number ? Number(*number) : Number();
}

std::uint32_t ParseHexColor(std::string_view text) {
    text = trim(text);
    if (text.starts_with("0x") || text.starts_with("0X")) text.remove_prefix(2);
    if (text.starts_with('#')) text.remove_prefix(1);
    std::string digits(text.substr(0, 6));
    digits.insert(0, 6 - digits.size(), '0');
    std::uint32_t color = 0;  // 0xRRGGBB
    for (char digit : digits) {
        std::uint32_t value = 0;
        // A character that is no hexadecimal digit leaves the value at 0.
        std::from_chars(&digit, &digit + 1, value, 16);
        color = color << 4 | value;
    }
    // Swaps red and blue: "#FF8000" is read as 0xFF8000 and returned as 0x0080FF.
    return color >> 16 | (color & 0xFF00) | (color & 0xFF) << 16;
}

}  // namespace folioport::document
