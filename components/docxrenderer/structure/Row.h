#pragma once

#include <span>
#include <vector>

#include "components/docxrenderer/text/Line.h"

namespace folioport::docxrenderer {

/// Glyphs of a line that were drawn one after the other, or a whole table. What was drawn first has the lowest numbers.
struct DrawnPart : Extent {
    std::uint32_t first = 0;
    std::uint32_t last = 0;
    double baseLine = 0;  // of the first glyph, as its size
    double size = 0;
    const Line* line = nullptr;
};

/// In the order of drawing.
std::vector<DrawnPart> drawnPartsOf(const DrawnPage& page, const Line& line);
/// Of all lines. Nothing where their order tells no more than the places, or where there are too many.
std::vector<DrawnPart> drawnPartsOf(const DrawnPage& page, const std::vector<Line>& lines);
/// Whether each line was drawn before those below it, as on most pages. Then the order tells no more than the places.
bool wereDrawnFromTop(const std::vector<Line>& lines);

/// A line, table or figure, as something that a gutter must pass.
struct Row {
    graphics::Box box;
    const Line* line = nullptr;    // leaves the gaps between its words free
    std::vector<DrawnPart> parts;  // of text
};

using Rows = std::span<const Row>;

bool isMostlyRightToLeft(Rows rows);

}  // namespace folioport::docxrenderer
