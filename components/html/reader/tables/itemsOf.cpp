#include "components/html/reader/tables/itemsOf.h"

#include <algorithm>
#include <functional>

#include "components/html/reader/Reading.h"
#include "components/html/tree/names.h"
#include "platform/text/utf8.h"

namespace folioport::html {

namespace {

bool isSeenWithoutText(pugi::xml_node node) {
    return isOneOf(node.name(), {"img", "svg", "math", "input", "select", "textarea", "hr"});
}

}  // namespace

Length Item::basis() const {
    if (!style) return automatic;
    return style->basis.isAutomatic() ? style->width : style->basis;
}

std::vector<Item> itemsOf(pugi::xml_node container, const ComputedStyle& style, std::size_t longest, Reading& reading) {
    constexpr std::size_t mostItems = 2000;
    std::vector<Item> items;
    for (const pugi::xml_node child : container.children()) {
        const bool isElement = child.type() == pugi::node_element;
        const ComputedStyle* own = isElement ? reading.styleIfSeen(child, style) : nullptr;
        if (isElement && !own) continue;
        const std::optional<std::size_t> length = lengthUpTo(longest, child, reading);
        if (!length || items.size() == mostItems || (own && own->gridSpan == ComputedStyle::ownPlace)) return {};
        if (*length > 0) items.push_back({child, own});
    }
    if (style.items.areFloats)
        std::ranges::reverse(std::ranges::stable_partition(items, std::not_fn(&Item::floatsRight)));
    return items;
}

std::optional<std::size_t> lengthUpTo(std::size_t most, pugi::xml_node element, Reading& reading) {
    std::size_t length = 0;
    bool isSeen = isSeenWithoutText(element);
    const auto isBeyond = [&](pugi::xml_node node) {
        reading.looks.spend();
        const std::size_t text = trim(node.value()).size();
        isSeen |= text > 0 || isSeenWithoutText(node);
        return (length += text + 1) > most;
    };
    if (isBeyond(element) || element.find_node(isBeyond)) return std::nullopt;
    return isSeen ? length : 0;
}

}  // namespace folioport::html
