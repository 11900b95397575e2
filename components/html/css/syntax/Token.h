#pragma once

#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "platform/text/utf8.h"

namespace folioport::html {

/// A piece of CSS. Brackets are one token with all that stands in them.
struct Token {
    enum class Kind { word, atWord, hash, string, address, number, function, brackets, sign };

    Kind kind = Kind::sign;
    /// Without escapes and without "@", "#" or quotes. A number's unit or "%"; the opening one of brackets.
    std::string text;
    double number = 0;
    std::string_view inside;  // of a function or brackets
    bool followsBlank = false;

    bool is(Kind wanted, std::string_view name) const { return kind == wanted && equalIgnoringCase(text, name); }
    bool isWord(std::string_view word) const { return is(Kind::word, word); }
    bool isSign(char sign) const { return kind == Kind::sign && text[0] == sign; }
    bool isBlock() const { return is(Kind::brackets, "{"); }
};

using Tokens = std::span<const Token>;

/// Takes the first token off `css`, with the blanks and comments before it; nothing at its end, which closes whatever
/// is open.
std::optional<Token> takeToken(std::string_view& css);

/// Takes the tokens before the next `sign`, and the sign. A list that is too long for a selector or a value is empty.
std::vector<Token> takeTokensUpTo(std::string_view& css, char sign);

}  // namespace folioport::html
