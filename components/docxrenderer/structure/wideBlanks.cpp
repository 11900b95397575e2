#include "components/docxrenderer/structure/wideBlanks.h"

#include <algorithm>
#include <span>

#include "components/docxrenderer/thresholds.h"

namespace folioport::docxrenderer {

namespace {

bool hasNarrowGaps(std::span<const Segment> segments, double size) {
    const auto areApart = [&](const Segment& one, const Segment& next) {
        return next.hasLeader ||
               next.joined(one).width() - next.width() - one.width() > threshold::widestBlankEm * size;
    };
    return std::ranges::adjacent_find(segments, areApart) == segments.end();
}

bool hasFewGaps(const Line& line) {
    return line.words.size() >= threshold::wordsForEachGap * (line.segments.size() - 1);
}

}  // namespace

bool isRunningText(const Line& line) { return hasFewGaps(line) && hasNarrowGaps(line.segments, line.size); }

bool mayRunOn(const Line& line, std::size_t first, const Line& below) {
    if (!hasNarrowGaps(std::span(line.segments).subspan(first), line.size)) return false;
    return isRunningText(line) || isRunningText(below);
}

void closeGaps(Line& line, std::size_t first) {
    Segment& whole = line.segments[first];
    for (const Segment& segment : std::span(line.segments).subspan(first + 1)) {
        static_cast<Extent&>(whole) = whole.joined(segment);
        whole.runs.back().text += ' ';
        whole.runs.insert(whole.runs.end(), segment.runs.begin(), segment.runs.end());
    }
    line.segments.resize(first + 1);
}

}  // namespace folioport::docxrenderer
