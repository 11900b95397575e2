#include <algorithm>
#include <utility>

#include "components/html/css/selectors/Selector.h"
#include "components/html/tree/names.h"
#include "platform/text/numbers.h"

namespace folioport::html {

namespace {

using Test = Selector::Condition::Test;
using Relation = Selector::Step::Relation;

// Only a selector with a thousand classes in its lists would reach the count of the ids.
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

/// "odd", "even", or a sum as "2n+1", in which either part may be missing.
std::optional<Selector::Place> parseRow(std::string_view inside) {
    std::string text = lowerCase(inside);
    std::erase_if(text, [](unsigned char byte) { return byte <= ' '; });
    if (text == "odd") text = "2n+1";
    if (text == "even") text = "2n";
    std::string step = "0", first = text;
    if (const std::size_t letter = text.find('n'); letter != std::string::npos) {
        step = text.substr(0, letter);
        first = letter + 1 == text.size() ? "0" : text.substr(letter + 1);
    }
    if (step.empty() || step == "-" || step == "+") step += '1';
    const std::optional<int> eachStep = parseNumber<int>(step), firstPlace = parseNumber<int>(first);
    if (!eachStep || !firstPlace) return std::nullopt;
    return Selector::Place{*eachStep, *firstPlace};
}

/// Takes a place among all siblings or those of the same type, as "first-child" or "nth-last-of-type(2n)"; false for
/// anything else.
bool takePlace(const Token& state, Selector::Step& step) {
    std::string name = lowerCase(state.text);
    const bool isAmongType = name.ends_with("-of-type");
    if (!isAmongType && !name.ends_with("-child")) return false;
    name.erase(name.rfind(isAmongType ? "-of-type" : "-child"));

    const bool hasRow = state.kind == Token::Kind::function;
    std::optional<Selector::Place> place = hasRow ? parseRow(state.inside) : Selector::Place();
    const bool isFromFirst = isOneOf(name, {"first", "only", "nth"});
    const bool isFromLast = isOneOf(name, {"last", "only", "nth-last"});
    if (!place || hasRow != name.starts_with("nth") || !(isFromFirst || isFromLast)) return false;
    place->isAmongType = isAmongType;
    if (isFromFirst) step.places.push_back(*place);
    place->from = SiblingCounts::End::last;
    if (isFromLast) step.places.push_back(*place);
    return true;
}

/// Takes the list of ":is()", ":where()" or ":not()"; false for anything else. The first two skip what is unknown.
bool takeChoice(const std::string& name, std::string_view list, Selector& selector) {
    constexpr int mostBrackets = 16;  // which bounds how deep such lists nest
    const bool isExcluded = name == "not";
    if (!isExcluded && !isOneOf(name, {"is", "where", "matches", "-webkit-any", "-moz-any"})) return false;
    if (std::ranges::count(list, '(') > mostBrackets) return false;
    Selector::Choice choice{{}, isExcluded};
    std::uint32_t highest = 0;
    while (!list.empty()) {
        std::optional<Selector> one = Selector::parse(takeTokensUpTo(list, ','));
        if (one && one->part == Part::element) {
            highest = std::max(highest, one->specificity);
            choice.selectors.push_back(std::move(*one));
        } else if (isExcluded) {
            return false;
        }
    }
    if (name != "where") selector.specificity += highest;
    selector.steps.back().choices.push_back(std::move(choice));
    return true;
}

/// Takes what stands behind a colon, also the part that ends a selector; false for something unknown.
bool takeState(Tokens& tokens, Selector& selector) {
    if (tokens.size() > 1 && tokens[0].isSign(':')) tokens = tokens.subspan(1);  // "::before"
    const Token state = std::exchange(tokens, tokens.subspan(1))[0];
    const std::string name = lowerCase(state.text);
    if (state.kind == Token::Kind::function && takeChoice(name, state.inside, selector)) return true;

    Selector::Step& step = selector.steps.back();
    selector.specificity += classSpecificity;
    if (takePlace(state, step)) return true;
    if (state.kind != Token::Kind::word) return false;
    if (isOneOf(name, {"before", "after"})) {
        selector.part = name == "before" ? Part::before : Part::after;
        return tokens.empty();
    }
    if (name == "root") {
        step.isRoot = true;
    } else if (isOneOf(name, {"link", "any-link"})) {
        step.conditions.push_back({"href"});
    } else if (isOneOf(name, {"checked", "disabled"})) {
        step.conditions.push_back({name});
    } else if (isOneOf(name, {"hover", "active", "focus", "focus-visible", "focus-within", "target", "visited"})) {
        step.choices.emplace_back();  // nobody points at paper
    } else {
        return false;
    }
    return true;
}

/// Adds an id, a class, an attribute or a state to the last step; false for anything else.
bool takeQualifier(Tokens& tokens, Selector& selector) {
    const std::uint32_t specificity = tokens[0].kind == Token::Kind::hash ? idSpecificity : classSpecificity;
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
    if (!condition) return false;
    selector.specificity += specificity;
    selector.steps.back().conditions.push_back(std::move(*condition));
    return true;
}

bool isAtEndOfStep(Tokens tokens) {
    return tokens.empty() || tokens[0].followsBlank || tokens[0].isSign('>') || tokens[0].isSign('+') ||
           tokens[0].isSign('~');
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
    if (take(tokens, '~')) return Relation::laterSibling;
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
