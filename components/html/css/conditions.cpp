#include "components/html/css/conditions.h"

#include "components/html/css/properties/Declarations.h"
#include "components/html/css/selectors/Selector.h"
#include "components/html/css/syntax/GivenLength.h"
#include "components/html/css/values.h"
#include "components/html/tree/names.h"

namespace folioport::html {

namespace {

/// Answers a word, a function or what stands in brackets.
using Judge = bool (*)(const Token& question);

/// Whether brackets hold a condition, as "((A) or (B))" and "(not (A))" do.
bool hasCondition(const Token& question) {
    std::string_view inside = question.inside;
    const std::optional<Token> first = takeToken(inside);
    return question.kind == Token::Kind::brackets && first &&
           (first->kind == Token::Kind::brackets || first->kind == Token::Kind::function || first->isWord("not"));
}

/// Takes "A and B", "A or B", "not A" or just "A", up to a comma, and answers whether it holds.
bool takeCondition(std::string_view& css, Judge judge, int depth = 0) {
    constexpr int deepest = 8;
    bool isNegated = false, isAny = false;
    std::optional<bool> answer;
    for (std::optional<Token> token; (token = takeToken(css)) && !token->isSign(',');) {
        const std::string name = lowerCase(token->text);
        isNegated |= name == "not";
        isAny |= name == "or";
        if (isOneOf(name, {"not", "or", "and", "only"})) {
            if (token->kind == Token::Kind::word) continue;
            token = {Token::Kind::brackets, "(", 0, token->inside};  // "and(" without a blank
        }
        std::string_view inside = token->inside;
        const bool isInner = depth < deepest && hasCondition(*token);
        const bool holds = isInner ? takeCondition(inside, judge, depth + 1) : judge(*token);
        answer = !answer ? holds : isAny ? *answer || holds : *answer && holds;
    }
    return answer.value_or(false) != isNegated;
}

/// In points; nothing for what is no length.
std::optional<float> sizeIn(const Token& token) {
    constexpr float usualFontSize = 12;
    if (token.isWord("width")) return windowWidth;
    const std::optional<GivenLength> length = GivenLength::parse(token);
    return length ? std::optional(length->points(usualFontSize, usualFontSize)) : std::nullopt;
}

/// "width >= 30em" or "400px < width <= 900px".
bool holdsRange(Tokens range) {
    while (range.size() > 2) {
        const bool hasTwoSigns = range[2].isSign('=');
        const Tokens rest = range.subspan(hasTwoSigns ? 3 : 2);
        const std::optional<float> left = sizeIn(range[0]), right = rest.empty() ? std::nullopt : sizeIn(rest[0]);
        if (!left || !right) return false;
        const bool isEqual = left == right && (hasTwoSigns || range[1].isSign('='));
        const bool isLess = range[1].isSign('<') && left < right;
        const bool isMore = range[1].isSign('>') && left > right;
        if (!isEqual && !isLess && !isMore) return false;
        range = rest;
    }
    return range.size() == 1;
}

bool holdsInWindow(const Token& question) {
    constexpr std::pair<std::string_view, std::string_view> features[] = {{"prefers-color-scheme", "light"},
                                                                          {"prefers-reduced-motion", "no-preference"},
                                                                          {"orientation", "portrait"},
                                                                          {"hover", "hover"},
                                                                          {"pointer", "fine"}};
    if (question.kind == Token::Kind::word) return question.isWord("all") || question.isWord("screen");
    std::string_view inside = question.inside;
    const std::vector<Token> feature = takeTokensUpTo(inside, ';');
    if (feature.size() < 3) return false;
    if (!feature[1].isSign(':')) return holdsRange(feature);
    const std::optional<float> size = sizeIn(feature[2]);
    if (feature[0].isWord("min-width")) return size && windowWidth >= size;
    if (feature[0].isWord("max-width")) return size && windowWidth <= size;
    return std::ranges::any_of(
        features, [&](const auto& known) { return feature[0].isWord(known.first) && feature[2].isWord(known.second); });
}

bool holdsInPrint(const Token& question) {
    return question.isWord("print") || (!question.isWord("screen") && holdsInWindow(question));
}

bool holdsInWideWindow(const Token& question) {
    std::string_view inside = question.inside;
    const std::optional<Token> feature = takeToken(inside);
    return (feature && feature->isWord("min-width")) || holdsInWindow(question);
}

bool holds(std::string_view query, Judge judge) { return takeCondition(query, judge); }

/// What a page says of small screens by name is for telephones. Without the name, it is for paper too.
bool isForSmallScreens(std::string_view query) {
    const std::string text = lowerCase(query);
    return text.find("screen") != std::string::npos && text.find("max-width") != std::string::npos;
}

/// What pages ask so that we don't know is mostly about looks that paper doesn't have, and all browsers have it. Only
/// the names of some are for themselves.
bool isKnown(const Token& question) {
    std::string_view inside = question.inside;
    if (question.kind == Token::Kind::function)
        return question.is(Token::Kind::function, "selector") && Selector::parse(takeTokensUpTo(inside, ';'));
    const std::optional<Token> property = takeToken(inside);
    if (!property || isOneOf(property->text.substr(0, 3), {"-mo", "-ms", "-o-"})) return false;
    return !Declarations(question.inside).empty() || Declarations(property->text + ":initial").empty();
}

}  // namespace

std::optional<Medium> mediumOf(std::string_view media) {
    if (trim(media).empty()) return Medium::screen;
    bool isForPrint = false, isForWideWindow = false;
    while (!media.empty()) {
        const std::string_view all = media;
        const bool isForWindow = takeCondition(media, holdsInWindow);
        const std::string_view query = all.substr(0, all.size() - media.size());
        if (isForWindow && !isForSmallScreens(query)) return Medium::screen;
        isForPrint |= holds(query, holdsInPrint);
        isForWideWindow |= holds(query, holdsInWideWindow);
    }
    if (!isForPrint) return std::nullopt;
    return isForWideWindow ? Medium::screen : Medium::print;  // what both have is no look for print alone
}

bool isSupported(std::string_view condition) { return takeCondition(condition, isKnown); }

}  // namespace folioport::html
