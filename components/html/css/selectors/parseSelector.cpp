#include <utility>

#include "components/html/css/selectors/Selector.h"

namespace folioport::html {

namespace {

using Test = Selector::Condition::Test;
using Relation = Selector::Step::Relation;

// No selector has so many tokens that one count reaches the next.
constexpr std::uint32_t typeSpecificity = 1;
constexpr std::uint32_t classSpecificity = 1 << 10;
constexpr std::uint32_t idSpecificity = 1 << 20;

/// The text of the first token, which is taken if it is of that kind.
std::optional<std::string> take(Tokens& tokens, Token::Kind kind) {
    if (tokens.empty() || tokens[0].kind != kind) return std::nullopt;
    return std::exchange(tokens, tokens.subspan(1))[0].text;
}

bool take(Tokens& tokens, char sign) {
    return !tokens.empty() && tokens[0].isSign(sign) && take(tokens, Token::Kind::sign);
}

/// A page's tree has local names, so "epub|type" and "epub\:type" are "type".
std::optional<std::string> takeLocalName(Tokens& tokens) {
    if (tokens.size() >= 3 && tokens[1].isSign('|') && tokens[2].kind == Token::Kind::word) tokens = tokens.subspan(2);
    const std::optional<std::string> name = take(tokens, Token::Kind::word);
    if (!name) return std::nullopt;
    return lowerCase(name->substr(name->find(':') + 1));
}

std::optional<Test> takeTest(Tokens& tokens) {
    constexpr std::pair<char, Test> signs[] = {
        {'~', Test::hasWord}, {'|', Test::isLanguage}, {'^', Test::begins}, {'$', Test::ends}, {'*', Test::contains}};
    if (take(tokens, '=')) return Test::equals;
    for (const auto& [sign, test] : signs) {
        if (take(tokens, sign)) return take(tokens, '=') ? std::optional(test) : std::nullopt;
    }
    return std::nullopt;
}

std::optional<Selector::Condition> parseCondition(std::string_view inside) {
    const std::vector<Token> all = takeTokensUpTo(inside, ';');
    Tokens tokens = all;
    const std::optional<std::string> attribute = takeLocalName(tokens);
    if (!attribute) return std::nullopt;
    if (tokens.empty()) return Selector::Condition{*attribute};

    const std::optional<Test> test = takeTest(tokens);
    std::optional<std::string> value = take(tokens, Token::Kind::string);
    if (!value) value = take(tokens, Token::Kind::word);
    const bool ignoresCase = tokens.size() == 1 && tokens[0].isWord("i");
    if (!test || !value || (!tokens.empty() && !ignoresCase)) return std::nullopt;
    return Selector::Condition{*attribute, *test, ignoresCase ? lowerCase(*value) : *value, ignoresCase};
}

/// The word that is joined to a sign.
std::optional<std::string> takeWordAfter(Tokens& tokens, char sign) {
    if (tokens.size() < 2 || tokens[1].followsBlank || tokens[1].kind != Token::Kind::word || !take(tokens, sign))
        return std::nullopt;
    return take(tokens, Token::Kind::word);
}

bool setPlace(const Token& state, bool isThere, Selector::Step& step) {
    if (state.isWord("first-child")) step.isFirstChild = isThere;
    if (state.isWord("last-child")) step.isLastChild = isThere;
    return state.isWord("first-child") || state.isWord("last-child");
}

/// Takes what stands behind a colon: a place among the children, or that in ":not()"; "root"; or the part that ends a
/// selector. False for anything else.
bool takeState(Tokens& tokens, Selector& selector) {
    Selector::Step& step = selector.steps.back();
    if (tokens.size() > 1 && tokens[0].isSign(':')) tokens = tokens.subspan(1);  // "::before"
    const Token state = std::exchange(tokens, tokens.subspan(1))[0];
    if (state.is(Token::Kind::function, "not")) {
        std::string_view inside = state.inside;
        const std::vector<Token> excluded = takeTokensUpTo(inside, ';');
        return excluded.size() == 2 && excluded[0].isSign(':') && setPlace(excluded[1], false, step);
    }
    if (state.isWord("before") || state.isWord("after")) {
        selector.part = state.isWord("before") ? Part::before : Part::after;
        return tokens.empty();
    }
    step.isRoot |= state.isWord("root");
    return state.isWord("root") || setPlace(state, true, step);
}

/// Adds an id, a class, an attribute or a state to the last step; false for anything else.
bool takeQualifier(Tokens& tokens, Selector& selector) {
    Selector::Step& step = selector.steps.back();
    selector.specificity += tokens[0].kind == Token::Kind::hash ? idSpecificity : classSpecificity;
    std::optional<Selector::Condition> condition;
    if (const auto id = take(tokens, Token::Kind::hash)) {
        condition = {"id", Test::equals, *id};
    } else if (const auto className = takeWordAfter(tokens, '.')) {
        condition = {"class", Test::hasWord, *className};
    } else if (tokens.size() > 1 && !tokens[1].followsBlank && take(tokens, ':')) {
        return takeState(tokens, selector);
    } else if (tokens[0].is(Token::Kind::brackets, "[")) {
        condition = parseCondition(std::exchange(tokens, tokens.subspan(1))[0].inside);
    }
    if (condition) step.conditions.push_back(std::move(*condition));
    return condition.has_value();
}

bool isAtEndOfStep(Tokens tokens) {
    return tokens.empty() || tokens[0].followsBlank || tokens[0].isSign('>') || tokens[0].isSign('+');
}

bool takeStep(Tokens& tokens, Relation toPrevious, Selector& selector) {
    if (tokens.empty()) return false;
    selector.steps.push_back({toPrevious});
    if (const auto type = takeLocalName(tokens)) {
        selector.steps.back().type = *type;
        selector.specificity += typeSpecificity;
    } else if (!take(tokens, '*') && !takeQualifier(tokens, selector)) {
        return false;
    }
    while (!isAtEndOfStep(tokens)) {
        if (!takeQualifier(tokens, selector)) return false;
    }
    return true;
}

Relation takeRelation(Tokens& tokens) {
    if (take(tokens, '>')) return Relation::child;
    return take(tokens, '+') ? Relation::nextSibling : Relation::descendant;
}

}  // namespace

std::optional<Selector> Selector::parse(Tokens tokens) {
    Selector selector;
    do {
        const Relation toPrevious = selector.steps.empty() ? Relation::descendant : takeRelation(tokens);
        if (!takeStep(tokens, toPrevious, selector)) return std::nullopt;
    } while (!tokens.empty());
    return selector;
}

}  // namespace folioport::html
