#pragma once

#include <cstdint>
#include <optional>
#include <pugixml.hpp>
#include <string>
#include <vector>

#include "components/html/css/selectors/Effort.h"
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

    /// What one element must be.
    struct Step {
        enum class Relation { descendant, child, nextSibling };

        Relation toPrevious = Relation::descendant;
        std::string type;  // empty for any
        std::vector<Condition> conditions;
        std::optional<bool> isFirstChild;  // none where it doesn't matter
        std::optional<bool> isLastChild;
        bool isRoot = false;
    };

    std::vector<Step> steps;
    Part part = Part::element;  // of the one that it leads to
    std::uint32_t specificity = 0;

    /// Nothing for a selector that is broken or has something that we don't know.
    static std::optional<Selector> parse(Tokens tokens);

    /// False too when the effort is used up on the way.
    bool matches(pugi::xml_node element, Effort& effort) const;
};

/// Takes the first word off a list such as `class`; empty at its end.
std::string_view takeListedWord(std::string_view& list);

}  // namespace folioport::html
