/*
 * Tells whether a short block holds paragraphs with different left and right sides. isUnevenNote
 * first asks for the element's name and the length of its text, then for lists and listings, and
 * leaves holdsIndentedBlock to the end, as that goes down the tree and needs a style at each step.
 */
#include "components/html/reader/formats/indentedBlocks.h"

#include <algorithm>
#include <array>

#include "components/html/reader/Reading.h"
#include "components/html/tree/names.h"

namespace folioport::html {

namespace {

bool hasSeveralParts(pugi::xml_node element) {
    return std::ranges::count(element.children(), pugi::node_element, &pugi::xml_node::type) > 1;
}

/// Its lines share no frame with the paragraphs round them.
bool isFilledListing(pugi::xml_node node) { return node.name() == std::string_view("pre") && node.first_child(); }

bool hasSides(const ComputedStyle& style) {
    return std::ranges::any_of(std::array{leftSide, rightSide}, [&](Side side) {
        return style.margin[side].value != 0 || style.padding[side].value != 0 || style.border[side].isVisible();
    });
}

}  // namespace

bool holdsIndentedBlock(pugi::xml_node element, const ComputedStyle& style, Reading& reading) {
    const auto isIndented = [&](pugi::xml_node child) {
        const ComputedStyle* inner = child.type() == pugi::node_element ? reading.styleIfSeen(child, style) : nullptr;
        // Each level passes its own style down as the parent of the next. Inline children and
        // those without a style end the search, so a block inside a "span" isn't found.
        return inner && inner->display != Display::inlined &&
               (hasSides(*inner) || holdsIndentedBlock(child, *inner, reading));
    };
    return !element.find_child(isIndented).empty();
}

bool isUnevenNote(pugi::xml_node element, const ComputedStyle& style, Reading& reading) {
    const auto isItemList = [](pugi::xml_node node) { return isList(node.name()); };
    const auto isTable = [](pugi::xml_node node) { return node.name() == std::string_view("table"); };
    // A list is enough by itself, while a filled "pre" counts only if the element has two or more
    // child elements. A table rules out just the last test.
    return isOneOf(element.name(), {"div", "header", "footer", "article", "aside", "section", "nav", "details",
                                    "fieldset", "blockquote", "form"}) &&
           isNote(element) &&
           (element.find_node(isItemList) || (hasSeveralParts(element) && element.find_node(isFilledListing)) ||
            (!element.find_node(isTable) && holdsIndentedBlock(element, style, reading)));
}

}  // namespace folioport::html
