#pragma once

#include <pugixml.hpp>
#include <vector>

#include "components/html/reader/content/Pictures.h"

namespace folioport::html {

/// What a document can show of an `svg` element: its `image` and `text` elements.
std::vector<pugi::xml_node> svgContent(pugi::xml_node svg);

/// How large the images of an `svg` element are in a block that is `blockWidth` twips wide.
class DrawingScale {
public:
    DrawingScale(pugi::xml_node svg, int blockWidth);

    /// The image keeps its proportions.
    Extent sizeOf(pugi::xml_node image, Extent ownSize) const;

private:
    double width_;  // twips, as the next
    double unit_;
};

}  // namespace folioport::html
