#include "components/html/reader/tables/flexRows.h"

#include "components/html/reader/Reading.h"
#include "components/html/reader/formats/MainText.h"
#include "components/html/tree/names.h"
#include "platform/text/utf8.h"

namespace folioport::html {

namespace {

using Cells = std::vector<TableParts::Cell>;

bool isRow(const ComputedStyle& container) { return container.display == Display::flex && !container.isFlexColumn; }

/// Of other elements a cell would lose what they are.
bool mayBeCell(pugi::xml_node node) {
    return isPlainBlock(node) ||
           isOneOf(node.name(), {"p", "li", "dt", "dd", "span", "a", "address", "aside", "header", "footer"});
}

/// The blocks that stand beside each other; none when the container shows other things.
std::vector<Cells> rowsOf(pugi::xml_node container, const ComputedStyle& style, Reading& reading) {
    constexpr double wholeWidth = 101;  // percent; thirds are rounded
    std::vector<Cells> rows(1);
    double width = 0;
    for (const pugi::xml_node child : container.children()) {
        if (child.type() != pugi::node_element) {
            if (!trim(child.value()).empty()) return {};
        } else if (const ComputedStyle* inner = reading.styleIfSeen(child, style)) {
            if (!mayBeCell(child)) return {};
            const double share = inner->width.unit == Length::Unit::percent ? inner->width.value : 0;
            if (!rows.back().empty() && width + share > wholeWidth) {
                rows.emplace_back();
                width = 0;
            }
            width += share;
            rows.back().push_back({child, inner});
        }
    }
    return rows;
}

/// Whether there is so little in an element that it can be pieces of one line.
bool isShort(pugi::xml_node element) {
    constexpr std::size_t longestLine = 120;  // bytes of text; a node counts as one more
    std::size_t length = 0;
    return !element.find_node([&](pugi::xml_node node) {
        length += trim(node.value()).size() + 1;
        return length > longestLine || headingLevelOf(node.name()) > 0 ||
               isOneOf(node.name(), {"br", "hr", "img", "pre", "table"});
    });
}

/// Only inline elements and the children of a flex container keep their ground in a line.
bool losesGround(pugi::xml_node element, const ComputedStyle& style, Reading& reading) {
    return !!element.find_child([&](pugi::xml_node child) {
        const ComputedStyle* inner = child.type() == pugi::node_element ? reading.styleIfSeen(child, style) : nullptr;
        const bool isPlainInLine = inner && (inner->display == Display::inlined || style.holdsBlocks());
        return inner && ((inner->backgroundColor && !isPlainInLine) || losesGround(child, *inner, reading));
    });
}

}  // namespace

bool isFlexLine(pugi::xml_node container, const ComputedStyle& style, Reading& reading) {
    return isRow(style) && isShort(container) && rowsOf(container, style, reading).size() <= 1 &&
           !losesGround(container, style, reading);
}

std::unique_ptr<TableParts> flexTableOf(pugi::xml_node container, const ComputedStyle& style, Reading& reading) {
    constexpr std::size_t mostColumns = 5;  // more would tear words
    const std::vector<Cells> rows = isRow(style) ? rowsOf(container, style, reading) : std::vector<Cells>();
    if (rows.empty() || rows[0].size() < 2 || rows[0].size() > mostColumns) return nullptr;
    auto table = std::make_unique<TableParts>(TableParts{.element = container, .style = &style, .onlyPlaces = true});
    for (const Cells& row : rows) {
        if (row.size() != rows[0].size() && &row != &rows.back()) return nullptr;
        table->rows.push_back({.element = container, .style = &style, .cells = row, .rowsToGroupEnd = 1});
    }
    return table;
}

}  // namespace folioport::html
