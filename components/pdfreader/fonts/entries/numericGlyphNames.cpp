/*
 * Reads character numbers out of glyph names that are only counters, such as "G41". The same name
 * can mean different numbers, so areHexadecimalNames() first judges all names of a font together,
 * and its answer is then passed to numberInGlyphName() for each name.
 */
#include "components/pdfreader/fonts/entries/numericGlyphNames.h"

#include <algorithm>
#include <cctype>
#include <charconv>
#include <cstdint>

#include "components/pdfreader/settings/EngineSettings.h"

namespace folioport::pdfreader {
namespace {

// The two digits at the end of a name that has at most a letter before them; else nothing.
std::string_view hexadecimalPairIn(std::string_view name) {
    if (name.size() == 3 && std::isalpha(static_cast<unsigned char>(name[0]))) name.remove_prefix(1);
    return name.size() == 2 && std::ranges::all_of(name, [](unsigned char c) { return std::isxdigit(c); }) ? name : "";
}

bool beginsWithTwoDigits(std::string_view text) {
    return text.size() >= 2 && std::ranges::all_of(text.substr(0, 2), [](unsigned char c) { return std::isdigit(c); });
}

// Reading stops at the first character that is no digit of the base, so "72a" gives 72. A number
// above 255 doesn't fit the byte, and from_chars then leaves the 0 in place.
char32_t byteOfDigits(std::string_view digits, int base) {
    std::uint8_t number = 0;
    std::from_chars(digits.data(), digits.data() + digits.size(), number, base);
    return number;
}

// "4A" can't be decimal and so is proof; "41" could be either and proves nothing.
bool needsBase16(std::string_view name) {
    const std::string_view pair = hexadecimalPairIn(name);
    return !pair.empty() && !beginsWithTwoDigits(pair);
}

// The bitmap fonts of TeX documents often count their glyphs in base 36, where some names only look hexadecimal.
bool needsBase36(std::string_view name) {
    return name.size() == 2 && std::isxdigit(static_cast<unsigned char>(name[0])) && name[1] > 'F' && name[1] <= 'Z';
}

}  // namespace

bool areHexadecimalNames(std::span<const std::string_view> names, const EngineSettings& settings) {
    const auto anyUnknownName = [&](auto has) {
        return std::ranges::any_of(names,
                                   [&](auto name) { return has(name) && settings.textForGlyphName(name).empty(); });
    };
    // A single unknown name in base 36 outweighs all hexadecimal ones. Names that the settings
    // have a text for count on neither side, since they are words and not numbers.
    return anyUnknownName(needsBase16) && !anyUnknownName(needsBase36);
}

char32_t numberInGlyphName(std::string_view name, bool hexadecimal) {
    constexpr std::size_t longestPrefix = 2, longestRest = 4;
    // "G41" gives 65 when hexadecimal, but 41 by the loop below when not.
    if (const std::string_view pair = hexadecimalPairIn(name); hexadecimal && !pair.empty()) {
        return byteOfDigits(pair, 16);
    }
    // Tries the shortest prefix first: "a72" fails whole and gives 72 without its letter.
    // Hexadecimal fonts come here only with names that hold no pair, such as "a100", which gives
    // 100.
    for (std::size_t prefix = hexadecimal ? 1 : 0; prefix <= longestPrefix && prefix < name.size(); ++prefix) {
        const std::string_view rest = name.substr(prefix);
        if (rest.size() <= longestRest && beginsWithTwoDigits(rest)) return byteOfDigits(rest, 10);
    }
    return 0;
}

}  // namespace folioport::pdfreader
