#pragma once

#include <pugixml.hpp>

#include "components/html/css/ComputedStyle.h"

namespace folioport::html {

struct Reading;

/// Gives a flex container whose items are pieces of one line, as the entries of a menu, the style of a plain block with
/// a text, and a block with nothing but floats that of a row of items. All other elements keep theirs.
const ComputedStyle& asLineOrRow(pugi::xml_node element, const ComputedStyle& style, Reading& reading);

bool isPieceOfLine(pugi::xml_node element, const ComputedStyle& style, Reading& reading);

}  // namespace folioport::html
