#pragma once

#include <pugixml.hpp>

#include "components/html/css/ComputedStyle.h"

namespace folioport::html {

/// Whether a text would lack something without an element that a window shows and print hides: a figure, its caption,
/// or words of a sentence. What stands before or behind a sentence isn't a part of it, as a button "Share", nor is an
/// aside in brackets, as "[edit]", a sign alone, or a figure that plays a film.
bool isPartOfText(pugi::xml_node element, const ComputedStyle& onScreen);

}  // namespace folioport::html
