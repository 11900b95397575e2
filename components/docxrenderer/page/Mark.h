#pragma once

#include <cstdint>
#include <memory>

#include "graphics/drawing/DrawingState.h"

namespace folioport::docxrenderer {

/// Something drawn that is no text: a path, a picture, or a glyph without usable characters. A path that consists of
/// rules and rectangles gives a mark for each of them.
struct Mark {
    enum Kind : std::uint8_t { shape, rectangle, levelRule, uprightRule, glyph };
    /// `paper` is white on white; `taken` has become a border, a shading, an underline or part of a cover.
    enum Use : std::uint8_t { art, paper, taken };

    graphics::Box box;        // of what its clip lets through
    std::uint32_t order = 0;  // among all that is drawn on the page
    bool hidesBox = false;    // an opaque rectangle or picture: nothing earlier shows in its box
    bool isPicture = false;
    bool isBox = false;   // a rectangle, perhaps with round corners
    bool isDisc = false;  // a filled circle
    bool isRing = false;  // a drawn one
    Kind kind = shape;
    Use use = art;
    std::optional<graphics::Rgba> color;  // where it has only one; as it looks on white paper
    std::uint32_t picture = 0;            // in DrawnPage::pictures

    bool isRule() const { return kind == levelRule || kind == uprightRule; }
};

/// What a mark that is a picture shows.
struct PlacedPicture {
    std::shared_ptr<const Picture> picture;
    graphics::Matrix place;         // from the unit square to the page
    bool isPlain = false;           // its own colours and alpha, in a rectangular clip
    std::uint32_t laterStrips = 0;  // that the mark holds too; they follow it in the order of drawing

    /// Its file, cropped, shows what the page shows.
    bool isAsStored() const { return isPlain && laterStrips == 0 && place.a > 0 && place.d > 0; }
};

}  // namespace folioport::docxrenderer
