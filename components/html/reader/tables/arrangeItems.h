#pragma once

#include <memory>
#include <pugixml.hpp>

#include "components/html/reader/tables/TableParts.h"

namespace folioport::html {

/// The table that stands beside the text for a floating element; null for one that is too wide or too long, or that
/// doesn't float. `width` is that of the text.
std::unique_ptr<TableParts> floatAsTable(pugi::xml_node element, const ComputedStyle& style, double width,
                                         Reading& reading);

/// Where the items of a flex container are pieces of one line, as the entries of a menu, it is a plain block with a
/// text. All other elements keep their style.
const ComputedStyle& withItems(pugi::xml_node element, const ComputedStyle& style, Reading& reading);

/// The table in which the items of a flex or grid container stand beside each other, on `width` points. Null where they
/// stand below each other, and where they are as long as the columns of a whole page.
std::unique_ptr<TableParts> arrangeItems(pugi::xml_node container, const ComputedStyle& style, double width,
                                         Reading& reading);

}  // namespace folioport::html
