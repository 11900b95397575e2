#include "components/html/reader/tables/floatAsTable.h"

#include <algorithm>

#include "components/html/reader/Reading.h"
#include "components/html/reader/tables/itemsOf.h"
#include "components/html/reader/tables/measureContent.h"
#include "components/html/tree/neighboursOf.h"
#include "document/model/properties/valueTexts.h"

namespace folioport::html {

namespace {

/// Whether others float to the left beside it, as columns below a heading and the pictures of a gallery do. Round one
/// after the other text would run as if they were one below the other.
bool isInRowOfFloats(pugi::xml_node element, const ComputedStyle& style, Reading& reading) {
    return style.floating == Float::left && std::ranges::any_of(neighboursOf(element), [&](pugi::xml_node beside) {
               const bool isElement = beside.type() == pugi::node_element;
               const ComputedStyle* own = isElement ? reading.styleIfSeen(beside, *style.parent) : nullptr;
               return own && own->floating == Float::left;
           });
}

/// A table whose only cell lies round the element.
std::unique_ptr<TableParts> cellRound(pugi::xml_node element, const ComputedStyle& style, Reading& reading) {
    const ComputedStyle& cell = reading.variantOf(*style.parent, StyleVariant::cellOfFloat, [](ComputedStyle& plain) {
        plain.display = Display::block;
        plain.padding = {};
        plain.clearBox();
    });
    const TableParts::Row row{.style = &cell, .cells = {{element, &cell, 1}}, .rowsToGroupEnd = 1};
    return std::make_unique<TableParts>(TableParts{element, &cell, {row}, {style.width}});
}

}  // namespace

std::unique_ptr<TableParts> floatAsTable(pugi::xml_node element, const ComputedStyle& style, double width,
                                         Reading& reading) {
    constexpr std::size_t longestFloat = 6000;
    constexpr double widestShare = 0.6;
    const bool isPicture = element.name() == std::string_view("img");
    // A floating piece of a line is a date or a large initial.
    if (style.floating == Float::none || (style.display == Display::inlined && !isPicture)) return nullptr;
    if (reading.looks.isUsedUp() || isInRowOfFloats(element, style, reading) ||
        lengthUpTo(longestFloat, element, reading).value_or(0) == 0)
        return nullptr;
    const double own = style.width.isAutomatic()
                           ? measureItem(element, *style.parent, {}, reading).line / document::twipsInPoint
                           : style.width.resolve(width);
    if (own > width * widestShare) return nullptr;
    std::unique_ptr<TableParts> table = tablePartsOf(element, style, reading);
    if (!table) table = cellRound(element, style, reading);
    table->floating = style.floating;
    return table;
}

}  // namespace folioport::html
