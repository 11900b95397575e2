#include "components/html/css/selectors/Selector.h"

#include <algorithm>
#include <cstring>

namespace folioport::html {

namespace {

bool hasListedWord(std::string_view list, std::string_view wanted) {
    for (std::string_view word; !(word = takeListedWord(list)).empty();) {
        if (word == wanted) return true;
    }
    return false;
}

bool passes(std::string_view text, const Selector::Condition& condition, Effort& effort) {
    using enum Selector::Condition::Test;
    const std::string& value = condition.value;
    effort.spendOnText(condition.test == contains ? text.size() * value.size() : text.size());
    if (effort.isUsedUp()) return false;
    switch (condition.test) {
        case exists: return true;
        case equals: return text == value;
        case hasWord: return hasListedWord(text, value);
        case isLanguage: return text.starts_with(value) && (text.size() == value.size() || text[value.size()] == '-');
        case begins: return !value.empty() && text.starts_with(value);
        case ends: return !value.empty() && text.ends_with(value);
        case contains: return !value.empty() && text.find(value) != std::string_view::npos;
    }
    return false;
}

bool meets(pugi::xml_node element, const Selector::Condition& condition, Effort& effort) {
    for (pugi::xml_attribute attribute = element.first_attribute(); attribute; attribute = attribute.next_attribute()) {
        effort.spend();
        if (std::strcmp(attribute.name(), condition.attribute.c_str()) != 0) continue;
        if (condition.ignoresCase) return passes(lowerCase(attribute.value()), condition, effort);
        return passes(attribute.value(), condition, effort);
    }
    return false;
}

enum class Side { before, after };

pugi::xml_node nextElement(pugi::xml_node node, Side side, Effort& effort) {
    do {
        effort.spend();
        node = side == Side::before ? node.previous_sibling() : node.next_sibling();
    } while (node && node.type() != pugi::node_element);
    return node;
}

bool fits(pugi::xml_node element, const Selector::Step& step, Effort& effort) {
    effort.spend();
    if (!step.type.empty() && std::strcmp(element.name(), step.type.c_str()) != 0) return false;
    if (step.isRoot && element.parent().type() == pugi::node_element) return false;
    if (step.isFirstChild && *step.isFirstChild != nextElement(element, Side::before, effort).empty()) return false;
    if (step.isLastChild && *step.isLastChild != nextElement(element, Side::after, effort).empty()) return false;
    return std::ranges::all_of(step.conditions, [&](const auto& one) { return meets(element, one, effort); });
}

/// `never` also holds for all ancestors: without it, each descendant step would try them again and again.
enum class Match { yes, notHere, never };

Match matchSteps(pugi::xml_node element, std::span<const Selector::Step> steps, Effort& effort) {
    using enum Selector::Step::Relation;
    if (element.type() != pugi::node_element || effort.isUsedUp()) return Match::never;
    if (!fits(element, steps.back(), effort)) return Match::notHere;
    const auto before = steps.first(steps.size() - 1);
    if (before.empty()) return Match::yes;

    if (steps.back().toPrevious == nextSibling) {
        const pugi::xml_node sibling = nextElement(element, Side::before, effort);
        return sibling ? matchSteps(sibling, before, effort) : Match::notHere;
    }
    Match match;
    do {
        element = element.parent();
        match = matchSteps(element, before, effort);
    } while (match == Match::notHere && steps.back().toPrevious == descendant);
    return match;
}

}  // namespace

bool Selector::matches(pugi::xml_node element, Effort& effort) const {
    return matchSteps(element, steps, effort) == Match::yes;
}

std::string_view takeListedWord(std::string_view& list) {
    const auto isBlank = [](unsigned char byte) { return byte <= ' '; };
    const auto begin = std::ranges::find_if_not(list, isBlank);
    const auto end = std::find_if(begin, list.end(), isBlank);
    list = {end, list.end()};
    return {begin, end};
}

}  // namespace folioport::html
