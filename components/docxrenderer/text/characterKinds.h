#pragma once

#include <cstddef>
#include <cstdint>
#include <string_view>

namespace folioport::docxrenderer {

/// What the making of lines must know of a character.
enum class CharacterKind : std::uint8_t {
    other,
    blank,
    dot,
    hyphen,
    digit,
    letter,
    rightToLeft,  // a letter too
    hangul,
    chineseOrJapanese  // with their punctuation
};

CharacterKind kindOf(char32_t character);

/// By its first character; it isn't empty.
CharacterKind kindOf(std::string_view text);

/// Counts letters to find out how a page or column is read.
class ReadingDirection {
public:
    void add(CharacterKind kind) {
        if (kind >= CharacterKind::letter) leaning_ += kind == CharacterKind::rightToLeft ? 1 : -1;
    }
    bool isRightToLeft() const { return leaning_ > 0; }

private:
    std::ptrdiff_t leaning_ = 0;
};

/// Whether it is one of the signs that end a sentence or a part of it.
bool isSentenceSign(std::string_view text);

/// Whether it has letters of India or South-East Asia, for which documents keep a size, weight and slant apart.
bool hasComplexScript(std::string_view text);

}  // namespace folioport::docxrenderer
