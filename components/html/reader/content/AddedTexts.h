#pragma once

#include <optional>
#include <pugixml.hpp>
#include <string>
#include <unordered_map>
#include <vector>

#include "components/html/css/ComputedStyle.h"
#include "components/html/css/selectors/Effort.h"
#include "components/html/reader/flow/Lists.h"

namespace folioport::html {

/// Makes the texts that sheets add to elements, and keeps their counters. It hears of all elements that are seen, in
/// their order.
class AddedTexts {
public:
    void beginPage() {
        counters_.clear();
        quoteDepth_ = 0;
    }
    /// Counters that begin here hold inside `scope`: the parent of an element, or the element that gets a text.
    void count(pugi::xml_node scope, const ComputedStyle& style) {
        if (style.counterResets || style.counterSteps) countChanges(scope, style);
    }

    std::string textOf(const ComputedStyle& added, pugi::xml_node element);
    /// The same as the sign of a list's item; nothing for what is longer than such signs are.
    std::optional<ItemSign> signOf(const ComputedStyle& added, pugi::xml_node element);

private:
    struct Counter {
        pugi::xml_node scope;
        std::int64_t value;
    };

    void countChanges(pugi::xml_node scope, const ComputedStyle& style);
    /// Those with that name that hold for the children of an element, the innermost last.
    std::vector<Counter>& countersIn(pugi::xml_node element, const std::string& name);
    bool isInside(pugi::xml_node element, pugi::xml_node scope);
    std::string textOf(const ContentPart& part, pugi::xml_node element);

    std::unordered_map<std::string, std::vector<Counter>> counters_;
    int quoteDepth_ = 0;
    Effort effort_{100'000'000};
    std::size_t spareBytes_ = 16 << 20;  // a few bytes can ask for texts at every element
};

}  // namespace folioport::html
