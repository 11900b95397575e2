#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "graphics/drawing/geometry.h"

namespace folioport::docxrenderer {

/// What becomes one picture of the document: a picture as it was drawn, or a piece of art that is still to be painted.
struct Illustration {
    enum Role : std::uint8_t { figure, backdrop, cover };

    graphics::Box box;  // inside the page
    Role role = figure;
    bool isPiece = false;
    std::vector<std::uint32_t> marks;  // all that it shows, ascending; a picture has just its own
    std::string text;                  // that is painted in, and nowhere else in the document
};

}  // namespace folioport::docxrenderer
