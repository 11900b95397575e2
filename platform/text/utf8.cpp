#include "platform/text/utf8.h"

#include <algorithm>
#include <cstdint>
#include <cstring>

namespace folioport {

namespace {

/// The length of the valid character at the beginning of `text`, 0 when there is none.
std::size_t characterLength(std::string_view text) {
    const auto byte = [&](std::size_t index) { return static_cast<unsigned char>(text[index]); };
    const auto follows = [&](std::size_t index) { return (byte(index) & 0xC0) == 0x80; };
    const unsigned char first = byte(0);
    if (first < 0x80) return 1;
    if (first < 0xC2 || first > 0xF4) return 0;
    if (first < 0xE0) return text.size() > 1 && follows(1) ? 2 : 0;
    if (text.size() < 3 || !follows(1) || !follows(2)) return 0;
    const unsigned char second = byte(1);
    if (first < 0xF0) return (first == 0xE0 && second < 0xA0) || (first == 0xED && second > 0x9F) ? 0 : 3;
    if (text.size() < 4 || !follows(3)) return 0;
    return (first == 0xF0 && second < 0x90) || (first == 0xF4 && second > 0x8F) ? 0 : 4;
}

std::size_t validLength(std::string_view text) {
    std::size_t position = 0;
    while (position < text.size()) {
        if (static_cast<signed char>(text[position]) >= 0) {
            position += asciiLength(text.substr(position));
        } else if (const std::size_t length = characterLength(text.substr(position))) {
            position += length;
        } else {
            break;
        }
    }
    return position;
}

char lowerLetter(char letter) { return letter >= 'A' && letter <= 'Z' ? static_cast<char>(letter + 32) : letter; }

}  // namespace

std::size_t asciiLength(std::string_view text) {
    std::size_t position = 0;
    for (std::uint64_t eight; position + sizeof eight <= text.size(); position += sizeof eight) {
        std::memcpy(&eight, text.data() + position, sizeof eight);
        if (eight & 0x8080808080808080) break;
    }
    while (position < text.size() && static_cast<signed char>(text[position]) >= 0) ++position;
    return position;
}

char32_t takeCharacter(std::string_view& text) {
    const std::size_t length = characterLength(text);
    char32_t character = replacementCharacter;
    if (length == 1) {
        character = static_cast<unsigned char>(text[0]);
    } else if (length > 1) {
        character = static_cast<unsigned char>(text[0]) & (0x7F >> length);
        for (std::size_t index = 1; index < length; ++index) character = character << 6 | (text[index] & 0x3F);
    }
    text.remove_prefix(length ? length : 1);
    return character;
}

void appendUtf8(std::string& text, char32_t character) {
    if (character < 0x80) {
        text += static_cast<char>(character);
        return;
    }
    if (character > 0x10FFFF || (character >= 0xD800 && character < 0xE000)) character = replacementCharacter;
    const auto following = [&](int shift) { return static_cast<char>(0x80 | (character >> shift & 0x3F)); };
    if (character < 0x800) {
        const char bytes[] = {static_cast<char>(0xC0 | character >> 6), following(0)};
        text.append(bytes, sizeof bytes);
    } else if (character < 0x10000) {
        const char bytes[] = {static_cast<char>(0xE0 | character >> 12), following(6), following(0)};
        text.append(bytes, sizeof bytes);
    } else {
        const char bytes[] = {static_cast<char>(0xF0 | character >> 18), following(12), following(6), following(0)};
        text.append(bytes, sizeof bytes);
    }
}

bool isUtf8(std::string_view text) { return validLength(text) == text.size(); }

std::string validUtf8(std::string_view text) {
    std::string valid;
    valid.reserve(text.size());
    while (true) {
        const std::size_t length = validLength(text);
        valid += text.substr(0, length);
        if (length == text.size()) return valid;
        appendUtf8(valid, replacementCharacter);
        text.remove_prefix(length + 1);
    }
}

std::u16string toUtf16(std::string_view text) {
    std::u16string units;
    units.reserve(text.size());
    while (!text.empty()) {
        const char32_t character = takeCharacter(text);
        if (character < 0x10000) {
            units += static_cast<char16_t>(character);
        } else {
            units += static_cast<char16_t>(0xD7C0 + (character >> 10));
            units += static_cast<char16_t>(0xDC00 | (character & 0x3FF));
        }
    }
    return units;
}

std::string fromUtf16(std::u16string_view units) {
    std::string text;
    text.reserve(units.size());
    for (std::size_t index = 0; index < units.size(); ++index) {
        char32_t character = units[index];
        if ((character & 0xFC00) == 0xD800 && index + 1 < units.size() && (units[index + 1] & 0xFC00) == 0xDC00) {
            character = 0x10000 + ((character & 0x3FF) << 10) + (units[++index] & 0x3FF);
        }
        appendUtf8(text, character);
    }
    return text;
}

std::string_view trim(std::string_view text) {
    constexpr std::string_view blanks = " \t\n\r";
    const std::size_t begin = text.find_first_not_of(blanks);
    if (begin == std::string_view::npos) return {};
    return text.substr(begin, text.find_last_not_of(blanks) - begin + 1);
}

std::string lowerCase(std::string_view text) {
    std::string lower(text);
    std::ranges::transform(lower, lower.begin(), lowerLetter);
    return lower;
}

bool equalIgnoringCase(std::string_view one, std::string_view other) {
    return std::ranges::equal(one, other, {}, lowerLetter, lowerLetter);
}

}  // namespace folioport
