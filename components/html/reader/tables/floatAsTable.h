#pragma once

#include <memory>
#include <pugixml.hpp>

#include "components/html/reader/tables/TableParts.h"

namespace folioport::html {

/// The table that stands beside the text for a floating element; null for one that is too wide or too long, or that
/// doesn't float. `width` is that of the text, in points.
std::unique_ptr<TableParts> floatAsTable(pugi::xml_node element, const ComputedStyle& style, double width,
                                         Reading& reading);

}  // namespace folioport::html
