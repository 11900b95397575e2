#pragma once

#include <functional>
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
    /// Takes no more rules in all than one sheet may have, and only those for that part.
    explicit RuleIndex(std::span<const StyleSheet* const> sheets, Part part = Part::element);
    /// Only those that add a text there.
    static RuleIndex ofTexts(std::span<const StyleSheet* const> sheets, Part part);

    /// The rules that match, the weakest first; some or all are missing when the effort is used up.
    std::vector<const Rule*> rulesFor(pugi::xml_node element, Matching& matching) const;

private:
    using Places = std::vector<std::uint32_t>;  // in rules_
    using PlacesByName = std::unordered_map<std::string_view, Places>;

    RuleIndex(std::span<const StyleSheet* const> sheets, const std::function<bool(const Rule&)>& isWanted);

    /// By the names of the last step, or by those of its list, as in ":is(h1, .title)".
    void add(std::uint32_t place, const Selector::Step& step);

    std::vector<const Rule*> rules_;  // the weakest first
    PlacesByName byId_;
    PlacesByName byClass_;
    PlacesByName byType_;  // "" for any
};

}  // namespace folioport::html
