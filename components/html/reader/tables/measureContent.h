#pragma once

#include <pugixml.hpp>

#include "components/html/reader/tables/LetterWidths.h"
#include "document/model/drawings/RtfPicture.h"

namespace folioport::html {

struct Reading;

/// Twips, as browsers have it; here it is a part of the cells.
inline constexpr int betweenCells = 2 * document::twipsPerPixel;

/// In twips.
struct ContentWidths {
    double word = 0;      // the longest, with the indents round it
    double unbroken = 0;  // the longest piece that a browser doesn't wrap
    double line = 0;      // the longest, when none wraps
    double letters = 0;   // of the longest word alone
};

struct Measuring {
    LetterWidths::Precision precision = LetterWidths::Precision::exactly;
    bool hasPictures = true;
};

ContentWidths measureContent(pugi::xml_node element, const ComputedStyle& style, Measuring measuring, Reading& reading);
/// With the node's own box; `parent` is the style of what holds it.
ContentWidths measureItem(pugi::xml_node node, const ComputedStyle& parent, Measuring measuring, Reading& reading);

}  // namespace folioport::html
