#include "components/docxrenderer/structure/findTabStops.h"

#include <algorithm>
#include <ranges>

#include "components/docxrenderer/structure/direction.h"
#include "components/docxrenderer/thresholds.h"

namespace folioport::docxrenderer {

namespace {

auto afterTabs(const Paragraph& paragraph) {
    return paragraph.lines |
           std::views::transform([](const Line& line) { return std::span(line.segments).subspan(1); }) |
           std::views::join;
}

std::ptrdiff_t countAt(const std::vector<double>& sorted, double place) {
    return std::ranges::upper_bound(sorted, place + threshold::samePlace) -
           std::ranges::lower_bound(sorted, place - threshold::samePlace);
}

}  // namespace

void findTabStops(std::span<Paragraph> paragraphs, Extent reach) {
    std::vector<double> starts, ends{reach.right, -reach.left};
    for (const Paragraph& paragraph : paragraphs) {
        for (const Segment& segment : afterTabs(paragraph)) {
            starts.push_back(asRead(segment, paragraph.rightToLeft).left);
            ends.push_back(asRead(segment, paragraph.rightToLeft).right);
        }
    }
    std::ranges::sort(starts);
    std::ranges::sort(ends);

    for (Paragraph& paragraph : paragraphs) {
        for (const Segment& segment : afterTabs(paragraph)) {
            const Extent place = asRead(segment, paragraph.rightToLeft);
            const bool isAtEnd = countAt(ends, place.right) > countAt(starts, place.left);
            paragraph.stops.push_back({isAtEnd ? place.right : place.left, isAtEnd, segment.hasLeader});
        }
    }
}

}  // namespace folioport::docxrenderer
