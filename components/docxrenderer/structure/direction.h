#pragma once

#include <algorithm>
#include <cmath>

#include "components/docxrenderer/text/Line.h"
#include "components/docxrenderer/thresholds.h"

namespace folioport::docxrenderer {

/// Mirrors what runs from right to left, so that `left` is always where the reading starts and one rule serves both
/// directions.
inline Extent asRead(Extent extent, bool rightToLeft) {
    return rightToLeft ? Extent{-extent.right, -extent.left} : extent;
}

/// One of a line's words, counted and mirrored as the line is read.
inline Extent wordAsRead(const Line& line, std::size_t number) {
    return asRead(line.words[line.rightToLeft ? line.words.size() - 1 - number : number], line.rightToLeft);
}

/// Whether the first word of `line` would have had room at the end of the line above it.
inline bool hadRoomFor(const Line& line, const Line& above, Extent reach) {
    const double room = asRead(reach, line.rightToLeft).right - asRead(above, line.rightToLeft).right;
    return wordAsRead(line, 0).width() + threshold::roomToSpareEm * line.size <= room;
}

inline bool isMostlyRightToLeft(const std::vector<Line>& lines) {
    return 2 * std::ranges::count(lines, true, &Line::rightToLeft) > std::ssize(lines);
}

inline bool isWithin(double distance, double one, double other) { return std::abs(one - other) <= distance; }

}  // namespace folioport::docxrenderer
