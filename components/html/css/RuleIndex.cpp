#include "components/html/css/RuleIndex.h"

#include <algorithm>
#include <limits>

namespace folioport::html {

RuleIndex::RuleIndex(std::span<const StyleSheet* const> sheets, Part part)
    : RuleIndex(sheets, [part](const Rule& rule) { return rule.selector.part == part; }) {}

RuleIndex RuleIndex::ofTexts(std::span<const StyleSheet* const> sheets, Part part) {
    return {sheets, [part](const Rule& rule) { return rule.selector.part == part && rule.declarations->mayAddText(); }};
}

RuleIndex::RuleIndex(std::span<const StyleSheet* const> sheets, const std::function<bool(const Rule&)>& isWanted) {
    constexpr std::uint64_t withoutLayer = std::numeric_limits<std::uint32_t>::max();
    std::unordered_map<std::string_view, std::uint64_t> layers;  // of all sheets, with their strength
    std::vector<std::pair<std::uint64_t, const Rule*>> rules;
    for (const StyleSheet* sheet : sheets) {
        for (const std::string& layer : sheet->layers()) layers.try_emplace(layer, layers.size());
        for (const Rule& rule : sheet->rules()) {
            if (rules.size() == StyleSheet::mostRules) break;
            if (!isWanted(rule)) continue;
            const std::uint64_t layer = rule.layer ? layers.at(sheet->layers()[*rule.layer]) : withoutLayer;
            rules.emplace_back(layer << 32 | rule.selector.specificity, &rule);
        }
    }
    std::ranges::stable_sort(rules, {}, &std::pair<std::uint64_t, const Rule*>::first);
    for (const auto& [strength, rule] : rules) rules_.push_back(rule);
    for (std::uint32_t place = 0; const Rule* rule : rules_) add(place++, rule->selector.steps.back());
}

void RuleIndex::add(std::uint32_t place, const Selector::Step& step) {
    const auto& conditions = step.conditions;
    const auto isChosen = [](const Selector::Choice& choice) { return !choice.isExcluded; };
    if (const auto id = std::ranges::find_if(conditions, &Selector::Condition::isId); id != conditions.end()) {
        byId_[id->value].push_back(place);
    } else if (const auto word = std::ranges::find_if(conditions, &Selector::Condition::isClass);
               word != conditions.end()) {
        byClass_[word->value].push_back(place);
    } else if (const auto list = std::ranges::find_if(step.choices, isChosen);
               step.type.empty() && list != step.choices.end()) {
        for (const Selector& selector : list->selectors) add(place, selector.steps.back());
    } else {
        byType_[step.type].push_back(place);
    }
}

std::vector<const Rule*> RuleIndex::rulesFor(pugi::xml_node element, Matching& matching) const {
    constexpr int costOfMatch = 50;  // it is sorted, kept and applied
    if (rules_.empty()) return {};
    Places matches;
    const auto tryRules = [&](const PlacesByName& index, std::string_view name) {
        const auto found = index.find(name);
        if (found == index.end()) return;
        for (const std::uint32_t place : found->second) {
            if (matching.effort.isUsedUp()) return;
            if (!rules_[place]->selector.matches(element, matching)) continue;
            matches.push_back(place);
            matching.effort.spend(costOfMatch);
        }
    };
    tryRules(byType_, {});
    tryRules(byType_, element.name());
    if (!byId_.empty()) tryRules(byId_, element.attribute("id").value());
    std::string_view classes = byClass_.empty() ? "" : element.attribute("class").value();
    while (!classes.empty()) tryRules(byClass_, takeListedWord(classes));

    std::ranges::sort(matches);
    matches.erase(std::ranges::unique(matches).begin(), matches.end());  // one for several names of a list
    std::vector<const Rule*> rules(matches.size());
    std::ranges::transform(matches, rules.begin(), [this](std::uint32_t place) { return rules_[place]; });
    return rules;
}

}  // namespace folioport::html
