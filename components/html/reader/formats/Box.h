#pragma once

#include <optional>

#include "components/html/css/ComputedStyle.h"
#include "document/model/properties/RtfBorder.h"

namespace folioport::html {

/// What a block, together with all blocks around it, hands to the paragraphs inside. Lengths are twips.
struct Box {
    const ComputedStyle* style;
    int areaWidth;        // of the page's text, or of a cell's
    int overhang = 0;     // how far text may stand out of that area
    int longestWord = 0;  // of a cell with lists, whose indents leave it whole
    int left = 0;
    int right = 0;
    Color ground = 0xFFFFFF;          // of the paper or the cell
    std::optional<Color> background;  // of the nearest block that has one
    Sides<document::RtfBorder> borders;
    // The lines of a frame that its paragraphs all have, so that a word processor draws one round them.
    std::optional<Sides<document::RtfBorder>> frame;
    document::Number paragraphStyle;
    int headingLevel = 0;
    bool isInOnlyRow = false;  // which a heading that stays with its text would keep whole
    bool isCentred = false;    // whatever the style says
    bool isWindow = false;     // shows most of the page's text, so it is as wide as the paper

    int width() const { return areaWidth - left - right; }
    std::optional<Color> shading() const { return background == ground ? std::nullopt : background; }
};

}  // namespace folioport::html
