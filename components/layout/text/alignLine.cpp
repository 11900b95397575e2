/*
 * Gives the free room of each segment to its clusters, after filling has set their places. Centre
 * and end move everything by one amount; justified and distributed widen or narrow single clusters
 * and move those behind them. Only the places in the line change.
 */
#include "components/layout/text/alignLine.h"

namespace folioport::layout {
namespace {

using Alignment = ParagraphStyle::Alignment;

/// Adds the amount to the widths of those clusters from `first` on that `widens` picks; false without any.
template <class Widens>
bool spread(LinePlan& line, const LinePlan::Segment& segment, std::size_t first, Length amount, Widens widens) {
    Length gaps = 0;
    for (std::size_t i = first; i < segment.visibleEnd; ++i) gaps += widens(i);
    if (gaps == 0) return false;
    Length shift = 0;
    for (std::size_t i = first; i < segment.end; ++i) {
        line[i].x += shift;
        if (i >= segment.visibleEnd || !widens(i)) continue;
        // Dividing what is left by the gaps left loses nothing to rounding: 10 over three gaps
        // gives 3, 3 and 4. Clusters behind the visible end move along but get no share.
        const Length share = (amount - shift) / gaps--;
        line[i].width += share;
        shift += share;
    }
    return true;
}

/// Only what stands behind the last tab.
void justify(LinePlan& line, const LinePlan::Segment& segment, Length free, bool allGaps) {
    const ShapedParagraph& text = line.text;
    // Text before the last tab must keep its place at its stop.
    std::size_t first = segment.visibleEnd;
    while (first > segment.first && text[first - 1].kind != Cluster::Kind::tab) --first;
    const auto isBlank = [&](std::size_t i) { return text[i].kind == Cluster::Kind::blank && !text.spanOf(i).inLabel; };
    const auto isGap = [&](std::size_t i) {
        return i + 1 < segment.visibleEnd && line[i].width > 0 && text[i].kind != Cluster::Kind::scriptSpace;
    };
    if (!allGaps && spread(line, segment, first, free, isBlank)) return;
    // Without blanks, East Asian text is widened between its clusters, but never squeezed there.
    if (free > 0 && (allGaps || hasEastAsianLetters(text.textOf(first, segment.visibleEnd))))
        spread(line, segment, first, free, isGap);
}

}  // namespace

void alignLine(LinePlan& line) {
    for (const LinePlan::Segment& segment : line.segments) {
        if (segment.end == segment.first) continue;
        const bool isEmpty = segment.visibleEnd == segment.first;
        const std::size_t last = isEmpty ? segment.first : segment.visibleEnd - 1;
        // A hanging sign's width isn't taken off, so its left edge comes to the right edge and the
        // sign stands outside.
        const Length free =
            segment.right - line[last].x - (isEmpty || segment.endsInHangingSign ? 0 : line[last].width);
        const Alignment alignment = line.text.spanOf(last).display.value_or(line.text.style().alignment);

        if (alignment == Alignment::justified || alignment == Alignment::distributed) {
            const bool endsInLineBreak = line.endingBreak && line.endingBreak->kind == Break::Kind::line;
            const bool allGaps = alignment == Alignment::distributed;
            // A last line that isn't full stays as it is, unless a line break ends it. Negative
            // room means that filling counted on shrinking blanks, so they must be narrowed.
            if (segment.full || endsInLineBreak || allGaps || free < 0) justify(line, segment, free, allGaps);
        } else if (alignment != Alignment::start && free > 0) {
            for (std::size_t i = segment.first; i < segment.end; ++i)
                line[i].x += alignment == Alignment::centre ? free / 2 : free;
        }
    }
}

}  // namespace folioport::layout
