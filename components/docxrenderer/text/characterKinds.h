#pragma once

#include <cstdint>
#include <string_view>

namespace folioport::docxrenderer {

/// What the making of lines must know of a character.
enum class CharacterKind : std::uint8_t {
    other,
    blank,
    dot,
    letter,
    rightToLeft,  // a letter too
    hangul,
    chineseOrJapanese  // with their punctuation
};

CharacterKind kindOf(char32_t character);

/// By its first character; it isn't empty.
CharacterKind kindOf(std::string_view text);

/// Whether it has letters of India or South-East Asia, for which documents keep a size, weight and slant apart.
bool hasComplexScript(std::string_view text);

}  // namespace folioport::docxrenderer
