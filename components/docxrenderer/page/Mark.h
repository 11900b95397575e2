#pragma once

#include <cstdint>

#include "graphics/drawing/geometry.h"

namespace folioport::docxrenderer {

/// Something drawn that is no text: a path, a picture, or glyphs without usable characters.
struct Mark {
    graphics::Box box;        // of what its clip lets through
    std::uint32_t order = 0;  // among all that is drawn on the page
    bool hidesBox = false;    // an opaque rectangle or picture: nothing earlier shows in its box
    bool isPicture = false;
};

}  // namespace folioport::docxrenderer
