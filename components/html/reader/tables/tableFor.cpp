#include "components/html/reader/tables/tableFor.h"

#include <algorithm>

#include "components/html/reader/Reading.h"
#include "components/html/reader/formats/indentedBlocks.h"
#include "components/html/reader/tables/arrangeItems.h"
#include "components/html/tree/names.h"
#include "document/model/properties/valueTexts.h"
#include "platform/text/utf8.h"

namespace folioport::html {

namespace {

bool isFilled(const TableParts::Cell& cell) {
    constexpr std::string_view unbrokenBlank = "\u00A0";
    return cell.element.find_child([](pugi::xml_node child) {
        const std::string_view text = trim(child.value());
        return child.type() == pugi::node_element || !(text.empty() || text == unbrokenBlank);
    });
}

/// Whether a table only places rows on the page, more than the document should have in one cell. Reports are made so.
bool placesManyRows(const TableParts& table) {
    constexpr std::size_t mostRowsInCell = 5'000;
    const auto isSeen = [](const auto& part) {
        return part.style->backgroundColor || std::ranges::any_of(part.style->border, &Border::isVisible);
    };
    if (isSeen(table)) return false;
    for (const TableParts::Row& row : table.rows) {
        if (std::ranges::count_if(row.cells, isFilled) > 1 || isSeen(row) || std::ranges::any_of(row.cells, isSeen))
            return false;
    }
    std::size_t rowCount = 0;
    const auto isBeyond = [&](pugi::xml_node node) {
        return node.name() == std::string_view("tr") && ++rowCount > mostRowsInCell + table.rows.size();
    };
    return !table.element.find_node(isBeyond).empty();
}

/// A link and the text that a sheet adds belong to the container itself.
bool mayBecomeCells(pugi::xml_node container, const ComputedStyle& style, Reading& reading) {
    return style.arrangesItems() && !isOneOf(container.name(), {"a", "button", "select"}) &&
           !reading.cascade.styleOfText(Part::before, container, style) &&
           !reading.cascade.styleOfText(Part::after, container, style);
}

/// Whether it has a shading or a frame of its own.
bool standsOut(const ComputedStyle& style, const Box& outer) {
    const bool isShaded = style.backgroundColor && style.backgroundColor != outer.background.value_or(outer.ground);
    return isShaded || std::ranges::all_of(style.border, &Border::isVisible);
}

}  // namespace

std::unique_ptr<TableParts> tableFor(pugi::xml_node block, const ComputedStyle& style, const Box& outer, bool isInCell,
                                     Reading& reading) {
    if (auto table = tablePartsOf(block, style, reading))
        return !isInCell && placesManyRows(*table) ? nullptr : std::move(table);
    if (mayBecomeCells(block, style, reading)) {
        if (auto table = arrangeItems(block, style, outer.width() / document::twipsInPoint, reading)) return table;
    }
    if (!standsOut(style, outer)) return nullptr;
    if (style.display == Display::table && isNote(block)) return singleCellOf(block, style, automatic);
    // Only a cell keeps one frame and one shading round paragraphs with different indents.
    const Length full{100, Length::Unit::percent};
    return isUnevenNote(block, style, reading) ? singleCellOf(block, style, full) : nullptr;
}

}  // namespace folioport::html
