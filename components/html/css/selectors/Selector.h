#pragma once

#include <cstdint>
#include <optional>
#include <pugixml.hpp>
#include <string>
#include <vector>

#include "components/html/css/selectors/Matching.h"
#include "components/html/css/syntax/Token.h"

namespace folioport::html {

/// What a rule is for: an element, or a text that it adds before or behind the element's own.
enum class Part { element, before, after };

/// A way down to the elements that a rule is for, as "div.note > p".
struct Selector {
    /// What an attribute must be. ".a" is `class` with the word "a", "#a" is `id` that equals it.
    struct Condition {
        enum class Test { exists, equals, hasWord, isLanguage, begins, ends, contains };

        std::string attribute;
        Test test = Test::exists;
        std::string value;
        bool ignoresCase = false;  // then the value is in lower case

        bool isId() const { return test == Test::equals && attribute == "id" && !ignoresCase; }
        bool isClass() const { return test == Test::hasWord && attribute == "class" && !ignoresCase; }
    };

    /// A row of places among the siblings: the first one, and then each that is so many steps further.
    struct Place {
        int step = 0;
        int first = 1;
        SiblingCounts::End from = SiblingCounts::End::first;
        bool isAmongType = false;
    };

    /// A list of which one selector must match, as in ":is()", or none, as in ":not()".
    struct Choice {
        std::vector<Selector> selectors;
        bool isExcluded = false;
    };

    /// What one element must be.
    struct Step {
        enum class Relation { descendant, child, nextSibling, laterSibling };

        Relation toPrevious = Relation::descendant;
        std::string type;  // empty for any
        std::vector<Condition> conditions;
        std::vector<Place> places;
        std::vector<Choice> choices;
        bool isRoot = false;

        bool hasState() const { return isRoot || !places.empty() || !choices.empty(); }
    };

    std::vector<Step> steps;
    Part part = Part::element;  // of the one that it leads to
    std::uint32_t specificity = 0;

    /// Nothing for a selector that is broken or has something that we don't know.
    static std::optional<Selector> parse(Tokens tokens);

    /// Whether it matches something on paper, where nobody points at a link.
    bool mayMatch() const;
    /// False too when the effort is used up on the way.
    bool matches(pugi::xml_node element, Matching& matching) const;
};

/// Takes the first word off a list such as `class`; empty at its end.
std::string_view takeListedWord(std::string_view& list);

}  // namespace folioport::html
