#pragma once

#include <pugixml.hpp>

#include "components/html/css/ComputedStyle.h"

namespace folioport::html {

struct Reading;

/// In twips.
struct ContentWidths {
    double least = 0;  // of the longest word
    double most = 0;   // of the longest line, when none wraps
};

/// Estimates from the number of letters and their size; no font is read.
ContentWidths measureContent(pugi::xml_node element, const ComputedStyle& style, Reading& reading);

}  // namespace folioport::html
