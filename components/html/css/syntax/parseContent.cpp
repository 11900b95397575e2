#include "components/html/css/syntax/parseContent.h"

#include <algorithm>

#include "components/html/css/properties/keywords.h"

namespace folioport::html {

namespace {

using Kind = ContentPart::Kind;

constexpr Keyword<Kind> quotes[] = {{"open-quote", Kind::openQuote}, {"close-quote", Kind::closeQuote}};

/// Icon fonts have their signs where Unicode has none.
bool isPrivate(char32_t character) { return (character >= 0xE000 && character < 0xF900) || character >= 0xF0000; }

std::string withoutIcons(std::string_view text) {
    std::string plain;
    while (!text.empty()) {
        if (const char32_t character = takeCharacter(text); !isPrivate(character)) appendUtf8(plain, character);
    }
    return plain;
}

/// "counter(name, style)", "counters(name, between, style)" or "attr(name)"; nothing for any other function.
std::optional<ContentPart> partOfFunction(const Token& function) {
    std::string_view inside = function.inside;
    std::vector<Token> arguments = takeTokensUpTo(inside, ';');
    std::erase_if(arguments, [](const Token& token) { return token.isSign(','); });
    if (arguments.empty() || arguments[0].kind != Token::Kind::word) return std::nullopt;
    ContentPart part{.text = arguments[0].text};
    if (function.is(Token::Kind::function, "attr")) {
        part.kind = Kind::attribute;
    } else if (function.is(Token::Kind::function, "counter")) {
        part.kind = Kind::counter;
    } else if (function.is(Token::Kind::function, "counters") && arguments.size() > 1) {
        part.kind = Kind::nestedCounters;
        part.between = arguments[1].text;
    } else {
        return std::nullopt;
    }
    if (const auto marker = meaningOf(arguments.back(), keywords::listMarker)) part.format = marker->format;
    return part;
}

}  // namespace

std::optional<SharedList<ContentPart>> parseContent(Tokens value) {
    constexpr std::size_t longestText = 1000;  // bytes
    std::vector<ContentPart> parts;
    std::size_t length = 0;
    for (const Token& token : value) {
        if (token.isSign('/')) break;  // what follows is for screen readers
        if (token.kind == Token::Kind::string) {
            parts.push_back({.text = withoutIcons(token.text)});
        } else if (const auto quote = meaningOf(token, quotes)) {
            parts.push_back({*quote});
        } else if (auto part = token.kind == Token::Kind::function ? partOfFunction(token) : std::nullopt) {
            parts.push_back(std::move(*part));
        }
        if (!parts.empty()) length += parts.back().text.size() + parts.back().between.size();
        if (length > longestText) return std::nullopt;
    }
    std::erase_if(parts, [](const ContentPart& part) { return part.kind == Kind::text && part.text.empty(); });
    if (parts.empty()) return SharedList<ContentPart>();
    return std::make_shared<const std::vector<ContentPart>>(std::move(parts));
}

std::optional<SharedList<CounterChange>> parseCounters(Tokens value, std::int32_t usual) {
    constexpr std::size_t mostCounters = 16;
    constexpr double largest = 1'000'000;
    std::vector<CounterChange> changes;
    for (const Token& token : value) {
        if (token.kind == Token::Kind::word && !token.isWord("none")) {
            changes.push_back({token.text, usual});
        } else if (token.kind == Token::Kind::number && !changes.empty()) {
            changes.back().value = static_cast<std::int32_t>(std::clamp(token.number, -largest, largest));
        } else if (value.size() > 1) {
            return std::nullopt;
        }
    }
    if (changes.size() > mostCounters) return std::nullopt;
    if (changes.empty()) return SharedList<CounterChange>();
    return std::make_shared<const std::vector<CounterChange>>(std::move(changes));
}

}  // namespace folioport::html
