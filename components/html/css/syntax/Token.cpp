#include "components/html/css/syntax/Token.h"

#include <algorithm>
#include <charconv>

namespace folioport::html {

namespace {

constexpr std::string_view cssBlanks = " \t\n\r\f";
constexpr std::string_view cssLineBreaks = "\n\r\f";
constexpr std::string_view openingBrackets = "([{";
constexpr std::string_view closingBrackets = ")]}";
constexpr std::size_t nowhere = std::string_view::npos;

bool beginsWithOneOf(std::string_view css, std::string_view characters) {
    return !css.empty() && std::ranges::any_of(characters, [&](char one) { return one == css[0]; });
}

void skip(std::string_view& css, std::size_t count) { css.remove_prefix(std::min(count, css.size())); }

bool skipComment(std::string_view& css) {
    if (!css.starts_with("/*")) return false;
    const std::size_t end = css.find("*/", 2);
    skip(css, end == nowhere ? end : end + 2);
    return true;
}

/// True when there was a blank among them.
bool skipBlanksAndComments(std::string_view& css) {
    bool hadBlank = false;
    do {
        hadBlank |= beginsWithOneOf(css, cssBlanks);
        skip(css, css.find_first_not_of(cssBlanks));
    } while (skipComment(css));
    return hadBlank;
}

/// After the backslash: a character, its number, or a line break that doesn't count.
void takeEscape(std::string_view& css, std::string& text) {
    constexpr std::size_t mostDigits = 6;
    std::uint32_t code = 0;
    const char* end = std::from_chars(css.data(), css.data() + std::min(mostDigits, css.size()), code, 16).ptr;
    const bool isNumber = end != css.data();
    skip(css, end - css.data());
    if (isNumber) appendUtf8(text, code ? code : replacementCharacter);
    if (beginsWithOneOf(css, isNumber ? cssBlanks : cssLineBreaks)) {
        skip(css, css.starts_with("\r\n") ? 2 : 1);
    } else if (!isNumber && !css.empty()) {
        text += css[0];
        skip(css, 1);
    }
}

template <class Predicate>
std::string takeEscapedWhile(std::string_view& css, Predicate belongs) {
    std::string text;
    while (!css.empty()) {
        const auto plain = std::ranges::find_if(css, [&](char byte) { return byte == '\\' || !belongs(byte); });
        text.append(css.begin(), plain);
        skip(css, plain - css.begin());
        if (!css.starts_with('\\')) break;
        skip(css, 1);
        takeEscape(css, text);
    }
    return text;
}

bool isDecimalDigit(char byte) { return byte >= '0' && byte <= '9'; }

bool isNameStart(unsigned char byte) {
    return (byte >= 'a' && byte <= 'z') || (byte >= 'A' && byte <= 'Z') || byte == '_' || byte == '\\' || byte >= 0x80;
}

bool isInName(char byte) { return isNameStart(byte) || isDecimalDigit(byte) || byte == '-'; }

bool beginsName(std::string_view css) {
    if (css.starts_with("--")) return true;
    if (css.starts_with('-')) skip(css, 1);
    return !css.empty() && isNameStart(css[0]);
}

bool beginsNumber(std::string_view css) {
    if (beginsWithOneOf(css, "+-")) skip(css, 1);
    if (css.starts_with('.')) skip(css, 1);
    return !css.empty() && isDecimalDigit(css[0]);
}

std::string takeName(std::string_view& css) {
    return takeEscapedWhile(css, [](char byte) { return isInName(byte); });
}

/// The end of a line ends a string too.
std::string takeString(std::string_view& css) {
    const char quote = css[0];
    skip(css, 1);
    std::string text = takeEscapedWhile(css, [quote](char byte) { return byte != quote && byte != '\n'; });
    skip(css, 1);
    return text;
}

/// "url(" without quotes, in which neither brackets nor comments count.
bool beginsBareAddress(std::string_view css) {
    constexpr std::string_view opening = "url(";
    if (!beginsWithOneOf(css, "uU") || !equalIgnoringCase(css.substr(0, opening.size()), opening)) return false;
    skip(css, css.find_first_not_of(cssBlanks, opening.size()));
    return !beginsWithOneOf(css, "\"'");
}

std::string takeBareAddress(std::string_view& css) {
    skip(css, css.find('(') + 1);
    const std::string address = takeEscapedWhile(css, [](char byte) { return byte != ')'; });
    skip(css, 1);
    return std::string(trim(address));
}

/// Whether a byte is a bracket, or may begin something in which brackets don't count.
bool mayMatterInBrackets(char byte) {
    switch (byte) {
        case '(':
        case ')':
        case '[':
        case ']':
        case '{':
        case '}':
        case '"':
        case '\'':
        case '\\':
        case '/':
        case 'u':
        case 'U': return true;
        default: return false;
    }
}

/// Takes an opening bracket and all up to its partner, and answers what stands between them.
std::string_view takeBrackets(std::string_view& css) {
    const char* inside = css.data() + 1;
    std::string expected;
    while (!css.empty()) {
        if (!mayMatterInBrackets(css[0])) {
            css = {std::ranges::find_if(css, mayMatterInBrackets), css.end()};
        } else if (beginsWithOneOf(css, "\"'")) {
            takeString(css);
        } else if (beginsBareAddress(css)) {
            takeBareAddress(css);
        } else if (!skipComment(css)) {
            const char byte = css[0];
            if (beginsWithOneOf(css, openingBrackets)) expected += closingBrackets[openingBrackets.find(byte)];
            if (byte == expected.back()) expected.pop_back();
            skip(css, byte == '\\' ? 2 : 1);
            if (expected.empty()) return {inside, css.data() - 1};
        }
    }
    return {inside, css.data()};
}

Token takeNumber(std::string_view& css) {
    Token token{Token::Kind::number};
    if (css.starts_with('+')) skip(css, 1);
    skip(css, std::from_chars(css.data(), css.data() + css.size(), token.number).ptr - css.data());
    if (css.starts_with('%')) {
        token.text = "%";
        skip(css, 1);
    } else if (beginsName(css)) {
        token.text = lowerCase(takeName(css));
    }
    return token;
}

Token takeWordOrFunction(std::string_view& css) {
    if (beginsBareAddress(css)) return {Token::Kind::address, takeBareAddress(css)};
    Token token{Token::Kind::word, takeName(css)};
    if (!css.starts_with('(')) return token;
    token.kind = Token::Kind::function;
    token.inside = takeBrackets(css);
    if (std::string_view quoted = trim(token.inside);
        token.is(Token::Kind::function, "url") && beginsWithOneOf(quoted, "\"'")) {
        return {Token::Kind::address, takeString(quoted)};
    }
    return token;
}

Token takeTokenHere(std::string_view& css) {
    if (beginsNumber(css)) return takeNumber(css);
    if (beginsName(css)) return takeWordOrFunction(css);
    if (beginsWithOneOf(css, "\"'")) return {Token::Kind::string, takeString(css)};
    const char first = css[0];
    if (beginsWithOneOf(css, openingBrackets)) return {Token::Kind::brackets, {first}, 0, takeBrackets(css)};
    skip(css, 1);
    if (first == '@' && beginsName(css)) return {Token::Kind::atWord, takeName(css)};
    if (first == '#' && !css.empty() && isInName(css[0])) return {Token::Kind::hash, takeName(css)};
    return {Token::Kind::sign, {first}};
}

}  // namespace

std::optional<Token> takeToken(std::string_view& css) {
    const bool followsBlank = skipBlanksAndComments(css);
    if (css.empty()) return std::nullopt;
    Token token = takeTokenHere(css);
    token.followsBlank = followsBlank;
    return token;
}

std::vector<Token> takeTokensUpTo(std::string_view& css, char sign) {
    constexpr std::size_t mostTokens = 256;
    constexpr std::size_t usualTokens = 8;
    std::vector<Token> tokens;
    tokens.reserve(usualTokens);
    for (std::optional<Token> token; (token = takeToken(css)) && !token->isSign(sign);) {
        if (tokens.size() <= mostTokens) tokens.push_back(std::move(*token));
    }
    if (tokens.size() > mostTokens) tokens.clear();
    return tokens;
}

}  // namespace folioport::html
