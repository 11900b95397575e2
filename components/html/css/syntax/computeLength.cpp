#include "components/html/css/syntax/computeLength.h"

#include <algorithm>
#include <array>
#include <vector>

#include "components/html/css/ComputedStyle.h"

namespace folioport::html {

namespace {

using Base = GivenLength::Base;

/// So many times a length, or a plain number.
struct Factor {
    double number = 1;
    std::optional<GivenLength> length;
};

std::optional<GivenLength> sumOf(std::string_view css, int depth);

float usualPoints(const GivenLength& length) {
    constexpr float fontSize = 12;
    return length.base == Base::percent ? length.count * windowWidth / 100 + length.more
                                        : length.points(fontSize, fontSize);
}

GivenLength times(double number, GivenLength length) {
    return {boundedSize(number * length.count), length.base, boundedSize(number * length.more)};
}

GivenLength sumOf(const GivenLength& first, const GivenLength& second) {
    if (first.base == second.base)
        return {boundedSize(first.count + second.count), first.base, first.more + second.more};
    const bool isFirstFixed = first.base == Base::point;
    GivenLength sum = isFirstFixed ? second : first;
    sum.more = boundedSize(sum.more + usualPoints(isFirstFixed ? first : second));
    return sum;
}

std::optional<Factor> factorOf(const Token& token, int depth) {
    if (token.is(Token::Kind::number, "")) return Factor{token.number};
    const std::optional<GivenLength> length = token.is(Token::Kind::brackets, "(")  ? sumOf(token.inside, depth + 1)
                                              : token.kind == Token::Kind::function ? computeLength(token, depth + 1)
                                                                                    : GivenLength::parse(token);
    return length ? std::optional(Factor{1, length}) : std::nullopt;
}

/// Takes "A", "A * 2" or "A / 2" off the tokens.
std::optional<Factor> takeProduct(Tokens& tokens, int depth) {
    std::optional<Factor> product;
    bool isQuotient = false;
    while (!tokens.empty()) {
        const std::optional<Factor> factor = factorOf(tokens[0], depth);
        if (!factor || (product && product->length && factor->length) || (isQuotient && factor->number == 0))
            return std::nullopt;
        if (!product) {
            product = factor;
        } else {
            product->number *= isQuotient ? 1 / factor->number : factor->number;
            if (factor->length) product->length = factor->length;
        }
        tokens = tokens.subspan(1);
        isQuotient = !tokens.empty() && tokens[0].isSign('/');
        if (!isQuotient && (tokens.empty() || !tokens[0].isSign('*'))) return product;
        tokens = tokens.subspan(1);
    }
    return std::nullopt;
}

std::optional<GivenLength> sumOf(std::string_view css, int depth) {
    const std::vector<Token> all = takeTokensUpTo(css, ';');
    Tokens tokens = all;
    std::optional<GivenLength> sum;
    for (double sign = 1;;) {
        const std::optional<Factor> product = takeProduct(tokens, depth);
        if (!product || (!product->length && product->number != 0)) return std::nullopt;
        const GivenLength own = product->length ? times(sign * product->number, *product->length) : GivenLength();
        sum = sum ? sumOf(*sum, own) : own;
        if (tokens.empty()) return sum;
        if (!tokens[0].isSign('+') && !tokens[0].isSign('-')) return std::nullopt;
        sign = tokens[0].isSign('-') ? -1 : 1;
        tokens = tokens.subspan(1);
    }
}

}  // namespace

std::optional<GivenLength> computeLength(const Token& function, int depth) {
    constexpr int deepest = 8;
    if (depth > deepest) return std::nullopt;
    if (function.is(Token::Kind::function, "calc")) return sumOf(function.inside, depth);
    const bool isClamp = function.is(Token::Kind::function, "clamp");
    const bool isLeast = function.is(Token::Kind::function, "min");
    if (!isClamp && !isLeast && !function.is(Token::Kind::function, "max")) return std::nullopt;
    std::vector<GivenLength> lengths;
    for (std::string_view rest = function.inside; !rest.empty();) {
        const char* begin = rest.data();
        takeTokensUpTo(rest, ',');
        const std::string_view part(begin, rest.data() - (rest.empty() ? 0 : 1));
        const std::optional<GivenLength> length = sumOf(part, depth);
        if (!length) return std::nullopt;
        lengths.push_back(*length);
    }
    if (lengths.empty() || (isClamp && lengths.size() != 3)) return std::nullopt;
    if (!isClamp) {
        return isLeast ? std::ranges::min(lengths, {}, usualPoints) : std::ranges::max(lengths, {}, usualPoints);
    }
    const GivenLength inner = std::ranges::min(std::array{lengths[1], lengths[2]}, {}, usualPoints);
    return std::ranges::max(std::array{lengths[0], inner}, {}, usualPoints);
}

}  // namespace folioport::html
