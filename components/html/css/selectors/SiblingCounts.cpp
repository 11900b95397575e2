#include "components/html/css/selectors/SiblingCounts.h"

#include <algorithm>

namespace folioport::html {

int SiblingCounts::placeOf(pugi::xml_node element, bool isAmongType, End from, Effort& effort) {
    const std::string& type = *types_.insert(isAmongType ? element.name() : "").first;
    const auto isCounted = [&](pugi::xml_node sibling) {
        return sibling.type() == pugi::node_element && (type.empty() || type == sibling.name());
    };
    const int before = countBefore(element, &type, isCounted, effort);
    if (from == End::first) return before + 1;
    int& total = counted_[{element.parent().internal_object(), &type}].total;
    if (total == 0) {
        const auto siblings = element.parent().children();
        effort.spend(std::distance(siblings.begin(), siblings.end()));
        total = static_cast<int>(std::ranges::count_if(siblings, isCounted));
    }
    return total - before;
}

int SiblingCounts::countBefore(pugi::xml_node element, const void* question,
                               const std::function<bool(pugi::xml_node)>& test, Effort& effort) {
    constexpr std::size_t mostKept = 10'000;
    constexpr int costOfSearch = 20;
    effort.spend(costOfSearch);
    const Key key{element.parent().internal_object(), question};
    const auto found = counted_.find(key);
    Counted counted = found == counted_.end() ? Counted() : found->second;
    if (counted.element == element.internal_object()) return counted.before;

    int count = 0;
    pugi::xml_node next = element;
    while (next.previous_sibling() && !effort.isUsedUp()) {
        effort.spend();
        next = next.previous_sibling();
        if (next.internal_object() != counted.element) continue;
        count = counted.before;
        break;
    }
    for (; next != element; next = next.next_sibling()) {
        if (effort.isUsedUp()) return 0;
        effort.spend();
        count += test(next);
    }
    if (counted_.size() >= mostKept) counted_.clear();
    counted_[key] = {element.internal_object(), count, counted.total};
    return count;
}

}  // namespace folioport::html
