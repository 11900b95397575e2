#include "components/layout/text/reorderLine.h"

#include <algorithm>

namespace folioport::layout {
namespace {

/// Mirrors the clusters inside the room that they take together.
void mirrorClusters(LinePlan& line, std::size_t first, std::size_t end) {
    Length left = unbounded, right = -unbounded;
    for (std::size_t i = first; i < end; ++i) {
        left = std::min(left, line[i].x);
        right = std::max(right, line[i].x + line[i].width);
    }
    for (std::size_t i = first; i < end; ++i) line[i].x = left + right - line[i].x - line[i].width;
}

}  // namespace

void reorderLine(LinePlan& line, Length width) {
    const int base = line.text.style().rightToLeft;
    for (const LinePlan::Segment& segment : line.segments) {
        const auto levelOf = [&](std::size_t i) -> int { return line.text.spanOf(i).level; };
        int highest = base;
        for (std::size_t i = segment.first; i < segment.visibleEnd; ++i) highest = std::max(highest, levelOf(i));
        for (int level = highest; level > base; --level) {
            for (std::size_t first = segment.first, end; first < segment.visibleEnd; first = end + 1) {
                for (end = first; end < segment.visibleEnd && levelOf(end) >= level;) ++end;
                mirrorClusters(line, first, end);
            }
        }
    }
    if (base == 0) return;
    for (LinePlan::Place& place : line.places) place.x = width - place.x - place.width;
}

}  // namespace folioport::layout
