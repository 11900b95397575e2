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

using End = SiblingCounts::End;

/// The next element towards that end of the siblings.
pugi::xml_node neighbour(pugi::xml_node node, End towards, Effort& effort) {
    do {
        effort.spend();
        node = towards == End::first ? node.previous_sibling() : node.next_sibling();
    } while (node && node.type() != pugi::node_element);
    return node;
}

bool hasPlace(pugi::xml_node element, const Selector::Place& place, Matching& matching) {
    const auto& [step, first, from, isAmongType] = place;
    if (step == 0 && first == 1 && !isAmongType) return neighbour(element, from, matching.effort).empty();
    const std::int64_t further = matching.siblings.placeOf(element, isAmongType, from, matching.effort) - first;
    return step == 0 ? further == 0 : further % step == 0 && further / step >= 0;
}

bool hasChosen(pugi::xml_node element, const Selector::Choice& choice, Matching& matching) {
    const bool isListed = std::ranges::any_of(
        choice.selectors, [&](const Selector& selector) { return selector.matches(element, matching); });
    return isListed != choice.isExcluded && !matching.effort.isUsedUp();
}

bool fits(pugi::xml_node element, const Selector::Step& step, Matching& matching) {
    matching.effort.spend();
    if (!step.type.empty() && std::strcmp(element.name(), step.type.c_str()) != 0) return false;
    if (step.isRoot && element.parent().type() == pugi::node_element) return false;
    const auto isMet = [&](const auto& one) { return meets(element, one, matching.effort); };
    const auto isThere = [&](const auto& one) { return hasPlace(element, one, matching); };
    const auto isChosen = [&](const auto& one) { return hasChosen(element, one, matching); };
    return std::ranges::all_of(step.conditions, isMet) && std::ranges::all_of(step.places, isThere) &&
           std::ranges::all_of(step.choices, isChosen);
}

/// `never` also holds for all ancestors: without it, each descendant step would try them again and again.
enum class Match { yes, notHere, never };

Match matchSteps(pugi::xml_node element, std::span<const Selector::Step> steps, Matching& matching);

/// For the element or one round it.
Match matchAnywhereAbove(pugi::xml_node element, std::span<const Selector::Step> steps, Matching& matching) {
    const void* question = &steps.back();
    matching.effort.spend();
    if (const auto known = matching.ancestors.find(element.internal_object(), question))
        return *known ? Match::yes : Match::never;
    Match match = matchSteps(element, steps, matching);
    if (match == Match::notHere) match = matchAnywhereAbove(element.parent(), steps, matching);
    if (!matching.effort.isUsedUp()) matching.ancestors.keep(element.internal_object(), question, match == Match::yes);
    return match;
}

Match matchSteps(pugi::xml_node element, std::span<const Selector::Step> steps, Matching& matching) {
    using enum Selector::Step::Relation;
    if (element.type() != pugi::node_element || matching.effort.isUsedUp()) return Match::never;
    if (!fits(element, steps.back(), matching)) return Match::notHere;
    const auto before = steps.first(steps.size() - 1);
    if (before.empty()) return Match::yes;

    if (steps.back().toPrevious == nextSibling) {
        const pugi::xml_node sibling = neighbour(element, End::first, matching.effort);
        return sibling ? matchSteps(sibling, before, matching) : Match::notHere;
    }
    if (steps.back().toPrevious == laterSibling) {
        const auto isMatch = [&](pugi::xml_node sibling) {
            return matchSteps(sibling, before, matching) == Match::yes;
        };
        const int matches = matching.siblings.countBefore(element, &before.back(), isMatch, matching.effort);
        return matches > 0 ? Match::yes : Match::notHere;
    }
    if (steps.back().toPrevious == descendant) return matchAnywhereAbove(element.parent(), before, matching);
    return matchSteps(element.parent(), before, matching);
}

}  // namespace

bool Selector::mayMatch() const {
    const auto isImpossible = [](const Choice& choice) { return choice.selectors.empty() && !choice.isExcluded; };
    return std::ranges::none_of(steps,
                                [&](const Step& step) { return std::ranges::any_of(step.choices, isImpossible); });
}

bool Selector::matches(pugi::xml_node element, Matching& matching) const {
    return matchSteps(element, steps, matching) == Match::yes;
}

std::string_view takeListedWord(std::string_view& list) {
    const auto isBlank = [](unsigned char byte) { return byte <= ' '; };
    const auto begin = std::ranges::find_if_not(list, isBlank);
    const auto end = std::find_if(begin, list.end(), isBlank);
    list = {end, list.end()};
    return {begin, end};
}

}  // namespace folioport::html
