#include "components/html/css/syntax/calculate.h"

#include <algorithm>

#include "components/html/css/values.h"
#include "components/html/tree/names.h"

namespace folioport::html {

namespace {

std::optional<Amount> product(const Amount& one, const Amount& other) {
    if (one.length && other.length) return std::nullopt;
    if (other.length) return product(other, one);
    if (one.length) return Amount{0, *one.length * other.number};
    return Amount{boundedSize(one.number * other.number)};
}

std::optional<Amount> quotient(const Amount& one, const Amount& other) {
    if (other.length || other.number == 0) return std::nullopt;
    return product(one, {boundedSize(1 / other.number)});
}

std::optional<Amount> sum(const Amount& one, const Amount& other) {
    if (one.length && other.length) return Amount{0, *one.length + *other.length};
    if (one.length || other.length) return std::nullopt;
    return Amount{boundedSize(one.number + other.number)};
}

std::optional<Amount> takeAmount(Tokens& tokens, const FontSizes& sizes) {
    if (tokens.empty()) return std::nullopt;
    const Token& first = tokens[0];
    tokens = tokens.subspan(1);
    return calculate(first, sizes);
}

std::optional<Amount> takeProduct(Tokens& tokens, const FontSizes& sizes) {
    std::optional<Amount> result = takeAmount(tokens, sizes);
    while (result && !tokens.empty() && (tokens[0].isSign('*') || tokens[0].isSign('/'))) {
        const bool isShare = tokens[0].isSign('/');
        tokens = tokens.subspan(1);
        const std::optional<Amount> factor = takeAmount(tokens, sizes);
        if (!factor) return std::nullopt;
        result = isShare ? quotient(*result, *factor) : product(*result, *factor);
    }
    return result;
}

std::optional<Amount> sumOf(Tokens tokens, const FontSizes& sizes) {
    std::optional<Amount> result = takeProduct(tokens, sizes);
    while (result && !tokens.empty()) {
        const bool isLess = tokens[0].isSign('-');
        if (!isLess && !tokens[0].isSign('+')) return std::nullopt;
        tokens = tokens.subspan(1);
        const std::optional<Amount> more = takeProduct(tokens, sizes);
        if (!more) return std::nullopt;
        result = sum(*result, *product(*more, {isLess ? -1.0 : 1.0}));
    }
    return result;
}

}  // namespace

std::optional<Amount> calculate(const Token& token, const FontSizes& sizes) {
    constexpr int mostBrackets = 32;       // which bounds how deep they nest
    constexpr std::size_t longest = 1000;  // bytes; it is calculated again for each style
    if (token.kind == Token::Kind::number) {
        if (token.text.empty()) return Amount{token.number};
        const std::optional<GivenLength> length = GivenLength::parse(token);
        return length ? std::optional(Amount{0, length}) : std::nullopt;
    }
    const std::string function = lowerCase(token.text);
    if (!isOneOf(function, {"(", "calc", "min", "max", "clamp"})) return std::nullopt;
    if (token.inside.size() > longest || std::ranges::count(token.inside, '(') > mostBrackets) return std::nullopt;

    std::vector<Amount> amounts;
    for (std::string_view inside = token.inside; !inside.empty();) {
        const std::optional<Amount> amount = sumOf(takeTokensUpTo(inside, ','), sizes);
        if (!amount) return std::nullopt;
        amounts.push_back(*amount);
    }
    if (amounts.empty()) return std::nullopt;
    const auto sizeOf = [&](const Amount& amount) -> double {
        return amount.length ? amount.length->points(sizes.ofElement, sizes.ofRoot, windowWidth) : amount.number;
    };
    if (function == "min") return std::ranges::min(amounts, {}, sizeOf);
    if (function == "max") return std::ranges::max(amounts, {}, sizeOf);
    if (function == "clamp" && amounts.size() == 3)
        return std::ranges::max(amounts[0], std::ranges::min(amounts[1], amounts[2], {}, sizeOf), {}, sizeOf);
    return amounts.size() == 1 ? std::optional(amounts[0]) : std::nullopt;
}

}  // namespace folioport::html
