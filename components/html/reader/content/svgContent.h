#pragma once

#include <pugixml.hpp>
#include <string>
#include <vector>

#include "components/html/reader/content/Pictures.h"

namespace folioport::html {

/// What a document can show of an `svg` element: its `image` and `text` elements.
std::vector<pugi::xml_node> svgContent(pugi::xml_node svg);

/// The size of such an image, in a block that is `blockWidth` twips wide. It keeps its proportions.
Extent sizeInDrawing(pugi::xml_node image, pugi::xml_node svg, Extent ownSize, int blockWidth);

inline std::string_view titleOf(pugi::xml_node svg) { return svg.child("title").text().get(); }

}  // namespace folioport::html
