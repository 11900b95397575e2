#pragma once

#include <sstream>
#include <string>
#include <string_view>
#include <utility>

#include "graphics/fonts/files/EncodingNames.h"

namespace folioport::graphics {

/// A program that is being written; reals get four significant digits.
class PostScriptStream : public std::ostringstream {
public:
    PostScriptStream() {
        imbue(std::locale::classic());
        precision(4);
    }

    /// "/key [numbers]", for "def" to follow.
    PostScriptStream& array(std::string_view key, const auto& numbers, int digits = 4) {
        const auto usualDigits = precision(digits);
        *this << '/' << key << " [";
        for (const char* blank = ""; const auto number : numbers) *this << std::exchange(blank, " ") << number;
        *this << ']';
        precision(usualDigits);
        return *this;
    }
    PostScriptStream& fontMatrix(const auto& matrix) { return array("FontMatrix", matrix, 8); }
};

/// Takes off the next token, after white space and comments: a name with or without its "/", a number, a whole string
/// in parentheses or another delimiter. Empty at the end.
std::string_view takePostScriptToken(std::string_view& text);

/// Whether the text stays one name when it is written behind a "/".
bool isPostScriptName(std::string_view name);

/// With "-" for each character that would end it.
std::string postScriptFontName(std::string_view name);
/// What stands between the parentheses of a string; it is one line.
std::string escapedForPostScript(std::string_view bytes);
/// Lower-case digits, with a line feed between the lines.
std::string hexadecimalLines(std::string_view bytes, std::size_t bytesInLine = 32);

/// Defines "/Encoding" as these names; a code has ".notdef" where its name can't be written.
std::string encodingDefinition(const EncodingNames& names);

}  // namespace folioport::graphics
