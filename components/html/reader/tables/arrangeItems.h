#pragma once

#include <memory>
#include <pugixml.hpp>

#include "components/html/reader/tables/TableParts.h"

namespace folioport::html {

/// The table in which the items of a flex or grid container stand beside each other, on `width` points. Null where they
/// stand below each other, and where they are as long as the columns of a whole page.
std::unique_ptr<TableParts> arrangeItems(pugi::xml_node container, const ComputedStyle& style, double width,
                                         Reading& reading);

}  // namespace folioport::html
