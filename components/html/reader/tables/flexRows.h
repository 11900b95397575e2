#pragma once

#include <memory>

#include "components/html/reader/tables/TableParts.h"

namespace folioport::html {

/// Whether the children of a flex container fit in one line of text, as the links of a menu do.
bool isFlexLine(pugi::xml_node container, const ComputedStyle& style, Reading& reading);
/// A table that shows the children of a flex container beside each other. Null when they stand otherwise, or aren't
/// only some blocks of text.
std::unique_ptr<TableParts> flexTableOf(pugi::xml_node container, const ComputedStyle& style, Reading& reading);

}  // namespace folioport::html
