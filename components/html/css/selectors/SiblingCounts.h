#pragma once

#include <functional>
#include <map>
#include <pugixml.hpp>
#include <string>
#include <unordered_set>

#include "components/html/css/selectors/Effort.h"

namespace folioport::html {

/// Counts siblings. Whoever asks for thousands of rows one after the other costs no more than a look at each, since it
/// goes on from where the last count in the same parent ended.
class SiblingCounts {
public:
    enum class End { first, last };

    /// From 1 on, among all siblings of an element or those of its type.
    int placeOf(pugi::xml_node element, bool isAmongType, End from, Effort& effort);

    /// How many elements before that one pass a test, for which `question` stands.
    int countBefore(pugi::xml_node element, const void* question, const std::function<bool(pugi::xml_node)>& test,
                    Effort& effort);

private:
    // By their addresses, which are only compared: what stood there may be gone.
    using Key = std::pair<const void*, const void*>;  // the parent and the question
    struct Counted {
        const void* element = nullptr;
        int before = 0;  // that element
        int total = 0;   // 0 until somebody counts from the last
    };

    std::map<Key, Counted> counted_;
    std::unordered_set<std::string> types_;
};

}  // namespace folioport::html
