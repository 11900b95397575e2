#include "components/html/reader/tables/asLineOrRow.h"

#include <algorithm>

#include "components/html/reader/Reading.h"
#include "components/html/reader/tables/itemsOf.h"
#include "components/html/tree/names.h"
#include "platform/text/utf8.h"

namespace folioport::html {

namespace {

bool isLineOfItems(pugi::xml_node container, const ComputedStyle& style, Reading& reading, int depth);

bool isPieceAt(int depth, pugi::xml_node element, const ComputedStyle& style, Reading& reading) {
    constexpr int deepest = 8;
    if (depth > deepest) return false;
    const std::string_view name = element.name();
    const bool hasSign = style.display == Display::listItem && style.listMarker.format != NumberFormat::None;
    if (hasSign || headingLevelOf(name) > 0 || isOneOf(name, {"br", "hr", "table", "pre"})) return false;
    if (style.arrangesItems()) return isLineOfItems(element, style, reading, depth + 1);
    std::size_t pieces = 0, blocks = 0;
    for (const pugi::xml_node child : element.children()) {
        const bool isElement = child.type() == pugi::node_element;
        const ComputedStyle* own = isElement ? reading.styleIfSeen(child, style) : nullptr;
        if (isElement ? !own : trim(child.value()).empty()) continue;
        ++pieces;
        if (!own) continue;
        blocks += own->display != Display::inlined;
        if (!isPieceAt(depth + 1, child, *own, reading)) return false;
    }
    return blocks == 0 || pieces == 1;
}

/// Whether it takes the room that the others leave, or has a part of the row.
bool spreadsOut(const Item& item) {
    return item.style->growth > 0 || item.basis().unit == Length::Unit::percent ||
           item.style->margin[leftSide].isAutomatic() || item.style->margin[rightSide].isAutomatic();
}

bool isLineOfItems(pugi::xml_node container, const ComputedStyle& style, Reading& reading, int depth) {
    constexpr std::size_t longestPiece = 100;  // about a line: longer ones are columns
    if (style.display != Display::flex || style.items.isColumn) return false;
    const std::vector<Item> items = itemsOf(container, style, longestPiece, reading);
    if (items.empty() || (items.size() > 1 && style.items.spread == Spread::apart)) return false;
    return std::ranges::all_of(items, [&](const Item& item) {
        return !item.style || (!spreadsOut(item) && isPieceAt(depth + 1, item.node, *item.style, reading));
    });
}

/// Whether a box in a line has lines of its own. One between words stays there.
bool isColumnInLine(pugi::xml_node element, const ComputedStyle& style, Reading& reading) {
    const auto isText = [](pugi::xml_node node) { return !trim(node.value()).empty(); };
    return style.isBoxInLine && !isOneOf(element.name(), {"button", "select", "table"}) &&
           !isText(element.previous_sibling()) && !isText(element.next_sibling()) &&
           !isPieceAt(0, element, style, reading);
}

/// As the columns and menus of older pages are made.
bool holdsOnlyFloats(pugi::xml_node element, const ComputedStyle& style, Reading& reading) {
    if (!style.isBlock()) return false;
    std::size_t count = 0;
    for (const pugi::xml_node child : element.children()) {
        const bool isElement = child.type() == pugi::node_element;
        if (!isElement && trim(child.value()).empty()) continue;
        const ComputedStyle* own = isElement ? reading.styleIfSeen(child, style) : nullptr;
        if (isElement && (!own || (count > 0 && lengthUpTo(1, child, reading) == 0))) continue;
        if (!own || (own->floating == Float::none && !isColumnInLine(child, *own, reading))) return false;
        ++count;
    }
    return count > 1;
}

const ComputedStyle& asBlock(const ComputedStyle& box, Reading& reading) {
    return reading.variantOf(box, StyleVariant::columnInLine,
                             [](ComputedStyle& block) { block.display = Display::block; });
}

/// A row of floats wraps as the items of a flex container do.
const ComputedStyle& asRow(const ComputedStyle& block, Reading& reading) {
    return reading.variantOf(block, StyleVariant::rowOfFloats, [](ComputedStyle& row) {
        row.display = Display::flex;
        row.items = {.mayWrap = true, .areFloats = true};
    });
}

const ComputedStyle& asLine(const ComputedStyle& container, Reading& reading) {
    return reading.variantOf(container, StyleVariant::lineOfItems, [](ComputedStyle& line) {
        line.display = Display::block;
        line.joinsItems = true;
        if (line.items.spread == Spread::toCenter) line.textAlign = TextAlign::center;
        if (line.items.spread == Spread::toEnd) line.textAlign = TextAlign::end;
    });
}

}  // namespace

bool isPieceOfLine(pugi::xml_node element, const ComputedStyle& style, Reading& reading) {
    return isPieceAt(0, element, style, reading);
}

const ComputedStyle& asLineOrRow(pugi::xml_node element, const ComputedStyle& given, Reading& reading) {
    if (reading.looks.isUsedUp()) return given;
    const ComputedStyle& own = isColumnInLine(element, given, reading) ? asBlock(given, reading) : given;
    const ComputedStyle& style = holdsOnlyFloats(element, own, reading) ? asRow(own, reading) : own;
    return style.arrangesItems() && isLineOfItems(element, style, reading, 0) ? asLine(style, reading) : style;
}

}  // namespace folioport::html
