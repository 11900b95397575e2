#pragma once

#include <span>
#include <vector>

#include "components/docxrenderer/structure/direction.h"

namespace folioport::docxrenderer {

/// Words on one base line that were drawn one after the other, with no more than blanks between them.
struct DrawnWords {
    graphics::Box box;
    double baseLine = 0;
    double size = 0;
    std::uint32_t first = 0, last = 0;  // of its glyphs

    Extent extent() const { return {box.x, box.right()}; }
    bool isOnLineOf(const DrawnWords& other) const {
        return isWithin(threshold::sameBaseLineEm * size, baseLine, other.baseLine);
    }
    bool isAbove(const DrawnWords& other) const {
        return other.baseLine - baseLine >= (1 - threshold::overlapEm) * size;
    }
    /// Of words that were drawn one after the other from `first` on.
    bool beginsLine(const DrawnWords* first) const { return this == first || !isOnLineOf(this[-1]); }
};

std::string textOf(const DrawnPage& page, const DrawnWords& words);
bool isBold(const DrawnPage& page, const DrawnWords& words);

/// What was drawn in one go, from left to right: a row of a table, or lines of a text.
struct DrawnRow {
    std::span<const DrawnWords> words;
    graphics::Box box;
    bool isText = true;        // each of its lines goes on below the one before
    bool followsLast = false;  // it lies below the row before it
    bool isRuledOff = false;   // by a rule or the edge of a ground between the two

    double em() const { return words.front().size; }
};

struct DrawnRows {
    std::vector<DrawnWords> words;
    std::vector<DrawnRow> rows;  // in the order of drawing; none where no words stand beside others
};

/// Of all level text of the page. A line that goes on below another one stays in its row, unless a rule or the edge of
/// a ground runs between them.
DrawnRows findDrawnRows(const DrawnPage& page);

}  // namespace folioport::docxrenderer
