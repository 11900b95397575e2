#pragma once

#include <span>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "components/html/css/StyleSheet.h"

namespace folioport::html {

/// The rules of some sheets, by the id, class or type of their last step. The sheets must outlive it.
class RuleIndex {
public:
    RuleIndex() = default;
    /// Takes no more rules in all than one sheet may have.
    explicit RuleIndex(std::span<const StyleSheet* const> sheets);

    /// The rules that match, the weakest first; some or all are missing when the effort is used up.
    std::vector<const Rule*> rulesFor(pugi::xml_node element, Effort& effort) const;

private:
    using Places = std::vector<std::uint32_t>;  // in rules_
    using PlacesByName = std::unordered_map<std::string_view, Places>;

    Places& placesFor(const Selector::Step& step);

    std::vector<const Rule*> rules_;  // the weakest first
    PlacesByName byId_;
    PlacesByName byClass_;
    PlacesByName byType_;  // "" for any
};

}  // namespace folioport::html
