/*
 * Splits the bytes of a dictionary or a glyph's program into operands and operators. Each token's
 * first byte tells its kind, and the mode decides what 29, 30 and 255 mean. Running out of bytes
 * sets a flag that stays set, so callers read on to the end and ask failed() afterwards.
 */
#include "graphics/fonts/files/cff/CffReader.h"

#include <algorithm>
#include <string>

#include "platform/files/bigEndian.h"
#include "platform/text/numbers.h"

namespace folioport::graphics {

int CffOperands::integer(int index) const { return std::clamp<double>((*this)[index], INT32_MIN, INT32_MAX); }

std::optional<int> CffReader::nextOperator(CffOperands& operands) {
    constexpr int escape = 12;
    while (!rest_.empty()) {
        const int first = take(1);
        const std::optional<double> number = readNumber(first);
        if (!number) return first == escape ? cffEscaped(take(1)) : first;
        operands.push(*number);
    }
    return std::nullopt;
}

std::optional<double> CffReader::readNumber(int first) {
    const bool inDictionary = mode_ == Mode::dictionary;
    if (first >= 32 && first <= 246) return first - 139;
    // The bytes 248, 20 make 256 + 20 + 108 = 384; the next case mirrors this for numbers from
    // -108 down.
    if (first >= 247 && first <= 250) return (first - 247) * 256 + static_cast<int>(take(1)) + 108;
    if (first >= 251 && first <= 254) return -(first - 251) * 256 - static_cast<int>(take(1)) - 108;
    if (first == 28) return static_cast<std::int16_t>(take(2));
    if (first == 29 && inDictionary) return static_cast<std::int32_t>(take(4));
    if (first == 30 && inDictionary) return readReal();
    // The lower 16 bits are the fraction, so 0x00018000 is 1.5.
    if (first == 255 && !inDictionary) return static_cast<std::int32_t>(take(4)) / 65536.0;
    return std::nullopt;
}

double CffReader::readReal() {
    constexpr std::string_view spellings[] = {"0", "1", "2", "3", "4",  "5", "6", "7",
                                              "8", "9", ".", "e", "e-", " ", "-"};
    constexpr std::size_t longestReal = 64;
    std::string text;
    while (text.size() < longestReal && !failed_) {
        const std::uint32_t byte = take(1);
        for (const std::uint32_t half : {byte >> 4, byte & 0xF}) {
            // A half byte of 15 ends the number: 0xE0 0xA5 0xFF spells "-0.5".
            if (half == std::size(spellings)) return leadingReal(text);
            text += spellings[half];
        }
    }
    return leadingReal(text);
}

std::uint32_t CffReader::take(int size) {
    failed_ |= std::ssize(rest_) < size;
    const std::uint32_t number = bigEndianAt(rest_, 0, size);
    // When too few bytes are left this empties the rest, which ends the loop in nextOperator.
    skip(size);
    return number;
}

}  // namespace folioport::graphics
