#pragma once

#include <pugixml.hpp>

#include "components/html/css/ComputedStyle.h"

namespace folioport::html {

struct Reading;

/// Whether there are blocks inside that don't share the sides of the others.
bool holdsIndentedBlock(pugi::xml_node element, const ComputedStyle& style, Reading& reading);
/// Whether an element is short, but its paragraphs have different indents.
bool isUnevenNote(pugi::xml_node element, const ComputedStyle& style, Reading& reading);

}  // namespace folioport::html
