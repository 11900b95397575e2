#pragma once

#include <pugixml.hpp>

#include "components/html/css/ComputedStyle.h"

namespace folioport::html {

struct Reading;

/// Gives a flex container whose items are pieces of one line, as the entries of a menu, the style of a plain block with
/// a text, and a block with nothing but floats that of a row of items. All other elements keep theirs.
const ComputedStyle& asLineOrRow(pugi::xml_node element, const ComputedStyle& style, Reading& reading);

/// Whether an element is shown within a line, though it may be a block. `depth` of them lie round it.
bool isPieceOfLine(pugi::xml_node element, const ComputedStyle& style, Reading& reading, int depth = 0);

}  // namespace folioport::html
