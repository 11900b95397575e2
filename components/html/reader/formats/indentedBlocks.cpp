#include "components/html/reader/formats/indentedBlocks.h"

#include <algorithm>
#include <array>

#include "components/html/reader/Reading.h"
#include "components/html/tree/names.h"

namespace folioport::html {

namespace {

bool hasSides(const ComputedStyle& style) {
    return std::ranges::any_of(std::array{leftSide, rightSide}, [&](Side side) {
        return style.margin[side].value != 0 || style.padding[side].value != 0 || style.border[side].isVisible();
    });
}

}  // namespace

bool holdsIndentedBlock(pugi::xml_node element, const ComputedStyle& style, Reading& reading) {
    const auto isIndented = [&](pugi::xml_node child) {
        const ComputedStyle* inner = child.type() == pugi::node_element ? reading.styleIfSeen(child, style) : nullptr;
        return inner && inner->display != Display::inlined &&
               (hasSides(*inner) || holdsIndentedBlock(child, *inner, reading));
    };
    return !element.find_child(isIndented).empty();
}

bool isUnevenNote(pugi::xml_node element, const ComputedStyle& style, Reading& reading) {
    const auto holds = [&](auto isWanted) {
        return !element.find_node([&](pugi::xml_node node) { return isWanted(node.name()); }).empty();
    };
    const auto isTable = [](std::string_view name) { return name == "table"; };
    return isOneOf(element.name(),
                   {"div", "header", "footer", "article", "aside", "section", "nav", "details", "fieldset"}) &&
           isNote(element) && (holds(isList) || (!holds(isTable) && holdsIndentedBlock(element, style, reading)));
}

}  // namespace folioport::html
