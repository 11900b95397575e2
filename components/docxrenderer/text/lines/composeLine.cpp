#include "components/docxrenderer/text/lines/composeLine.h"

#include <algorithm>
#include <span>

#include "components/docxrenderer/text/characterKinds.h"
#include "components/docxrenderer/text/lines/isReadFromRight.h"
#include "components/docxrenderer/text/lines/putInLogicalOrder.h"
#include "components/docxrenderer/thresholds.h"

namespace folioport::docxrenderer {
namespace {

// Scripts apart, unless there is nothing else.
float medianOf(const LineGlyphs& row, float LineGlyph::*measure) {
    const auto differs = [&](const LineGlyph& glyph) { return glyph.*measure != row[0].*measure; };
    if (std::ranges::none_of(row, differs)) return row[0].*measure;
    std::vector<float> values;
    values.reserve(row.size());
    for (const LineGlyph& glyph : row) {
        if (glyph.script == RunFormat::onLine) values.push_back(glyph.*measure);
    }
    if (values.empty()) return row[0].*measure;
    const auto middle = values.begin() + values.size() / 2;
    std::ranges::nth_element(values, middle);
    return *middle;
}

std::vector<Extent> wordsOf(const LineGlyphs& row) {
    constexpr std::size_t usualWordLength = 4;
    std::vector<Extent> words;
    words.reserve(row.size() / usualWordLength + 1);
    bool lastStandsAlone = true;
    for (const LineGlyph& glyph : row) {
        const bool standsAlone = glyph.kind == CharacterKind::chineseOrJapanese;
        if (glyph.gap >= LineGlyph::blank || standsAlone || lastStandsAlone) words.push_back({glyph.left, glyph.right});
        words.back().right = std::max<double>(words.back().right, glyph.right);
        lastStandsAlone = standsAlone;
    }
    return words;
}

MixedPairs mixedPairsOf(const LineGlyphs& row) {
    MixedPairs pairs;
    for (std::size_t i = 1; i < row.size(); ++i) {
        if (!areMixed(row[i - 1], row[i])) continue;
        ++(row[i].gap >= LineGlyph::blank ? pairs.blanks : row[i].gap == LineGlyph::room ? pairs.apart : pairs.close);
        if (row[i].gap == LineGlyph::room) pairs.room += row[i].left - row[i - 1].right;
    }
    return pairs;
}

RunFormat formatOf(const PageGlyph& drawn, const LineGlyph& glyph) {
    return {drawn.look, drawn.link, glyph.spacing, glyph.script, drawn.underlined, drawn.struckOut};
}

// It belongs to the text before it, but links, lines and scripts don't reach beyond their words.
RunFormat formatOfBlank(const RunFormat& before, const RunFormat& after) {
    RunFormat format = before.script == RunFormat::onLine ? before : after;
    if (before.link != after.link) format.link = PageGlyph::noLink;
    format.underlined = before.underlined && after.underlined;
    format.struckOut = before.struckOut && after.struckOut;
    return format;
}

/// A blank, and with it the room that a fraction takes.
Cluster blankBetween(const LineGlyph& last, const RunFormat& before, const LineGlyph& glyph, const RunFormat& after) {
    Cluster blank{" ", formatOfBlank(before, after)};
    if (glyph.gap == LineGlyph::fraction)
        blank.format.spacing = glyph.left - last.right - threshold::usualBlankEm * glyph.size;
    return blank;
}

std::vector<Cluster> clustersOf(const DrawnPage& page, std::span<const LineGlyph> glyphs) {
    std::vector<Cluster> clusters;
    clusters.reserve(2 * glyphs.size());
    for (const LineGlyph& glyph : glyphs) {
        const PageGlyph& drawn = page.glyphs[glyph.number];
        const RunFormat format = formatOf(drawn, glyph);
        if (!clusters.empty() && glyph.gap >= LineGlyph::blank)
            clusters.push_back(blankBetween(*(&glyph - 1), clusters.back().format, glyph, format));
        clusters.push_back({page.textOf(drawn), format});
    }
    return clusters;
}

std::vector<Run> runsOf(const std::vector<Cluster>& clusters) {
    std::vector<Run> runs;
    for (const Cluster& cluster : clusters) {
        if (runs.empty() || runs.back().format != cluster.format) runs.push_back({{}, cluster.format});
        runs.back().text += cluster.text;
    }
    for (Run& run : runs) run.format.isComplexScript = hasComplexScript(run.text);
    return runs;
}

bool isRightToLeft(const LineGlyph& glyph) { return glyph.kind == CharacterKind::rightToLeft; }

Segment segmentOf(const DrawnPage& page, std::span<const LineGlyph> glyphs, bool lineIsRightToLeft) {
    std::vector<Cluster> clusters = clustersOf(page, glyphs);
    if (lineIsRightToLeft || std::ranges::any_of(glyphs, isRightToLeft)) putInLogicalOrder(clusters, lineIsRightToLeft);
    const Extent extent{glyphs[0].left, std::ranges::max_element(glyphs, {}, &LineGlyph::right)->right};
    return {extent, runsOf(clusters)};
}

std::vector<Segment> segmentsOf(const DrawnPage& page, const LineGlyphs& row, bool rightToLeft) {
    const auto beginsSegment = [](const LineGlyph& glyph) { return glyph.gap >= LineGlyph::tab; };
    std::vector<Segment> segments;
    for (auto start = row.begin(), end = start; start != row.end(); start = end) {
        end = std::find_if(start + 1, row.end(), beginsSegment);
        const auto afterGap = rightToLeft ? end : start;
        segments.push_back(segmentOf(page, {start, end}, rightToLeft));
        segments.back().hasLeader = afterGap != row.end() && afterGap->gap == LineGlyph::leader;
    }
    if (rightToLeft) std::ranges::reverse(segments);
    return segments;
}

}  // namespace

Line composeLine(const DrawnPage& page, LineGlyphs row, WideGaps wideGaps, bool isAmongRightToLeft) {
    Line line;
    line.glyphs.resize(row.size());
    std::ranges::transform(row, line.glyphs.begin(), &LineGlyph::number);

    line.endsWithBlank = row.back().isBlank();
    findGaps(row, wideGaps);
    line.words = wordsOf(row);
    line.mixedPairs = mixedPairsOf(row);
    line.left = row[0].left;
    line.right = std::ranges::max_element(line.words, {}, &Extent::right)->right;
    line.baseLine = medianOf(row, &LineGlyph::baseLine);
    line.size = medianOf(row, &LineGlyph::size);
    line.box = graphics::Box::between({line.left, line.baseLine - threshold::glyphAscentEm * line.size},
                                      {line.right, line.baseLine + threshold::glyphDescentEm * line.size});
    line.rightToLeft = isReadFromRight(page, row, isAmongRightToLeft);
    line.segments = segmentsOf(page, row, line.rightToLeft);
    return line;
}

}  // namespace folioport::docxrenderer
