#pragma once

#include "graphics/drawing/geometry.h"
#include "graphics/raster/glyphs/SGlyphImage.h"

namespace folioport::graphics {

/// How many pixels a glyph covers, and their centre from its origin.
struct Ink {
    double area = 0;
    Point centre;
};

inline Ink inkOf(const SGlyphImage& image) {
    Ink ink;
    for (int y = 0; y < image.h; ++y) {
        const std::uint8_t* row = image.data + y * image.rowSize();
        for (int x = 0; x < image.w; ++x) {
            const double share = image.antialiased ? row[x] / 255.0 : row[x / 8] >> (7 - x % 8) & 1;
            ink.area += share;
            ink.centre = ink.centre + Point{x + 0.5 - image.x, y + 0.5 - image.y} * share;
        }
    }
    ink.centre = ink.centre * (1 / ink.area);
    return ink;
}

}  // namespace folioport::graphics
