#pragma once

#include <string>
#include <string_view>

namespace folioport {

inline constexpr char32_t replacementCharacter = 0xFFFD;

/// How many ASCII characters the text begins with.
std::size_t asciiLength(std::string_view text);

/// Takes the first character off `text`, which isn't empty. A byte that belongs to no valid character gives U+FFFD.
char32_t takeCharacter(std::string_view& text);

/// Surrogates and numbers above U+10FFFF become U+FFFD.
void appendUtf8(std::string& text, char32_t character);

bool isUtf8(std::string_view text);

/// The text with everything that is no valid UTF-8 replaced by U+FFFD.
std::string validUtf8(std::string_view text);

std::u16string toUtf16(std::string_view text);
std::string fromUtf16(std::u16string_view text);

/// Removes XML's four white-space characters from both ends.
std::string_view trim(std::string_view text);

/// These two only know the case of ASCII letters.
std::string lowerCase(std::string_view text);
bool equalIgnoringCase(std::string_view one, std::string_view other);

}  // namespace folioport
