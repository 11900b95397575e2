#include "components/docxrenderer/text/findLines.h"

#include <algorithm>
#include <map>

#include "components/docxrenderer/text/lines/composeLine.h"
#include "components/docxrenderer/text/lines/findFractions.h"
#include "components/docxrenderer/text/lines/findRows.h"
#include "components/docxrenderer/text/lines/takeVerticalGlyphs.h"
#include "components/docxrenderer/thresholds.h"

namespace folioport::docxrenderer {
namespace {

constexpr double downwardsDegrees = 90;
constexpr double wholeTurnDegrees = 360;

graphics::Matrix turnBy(double degrees) { return graphics::Matrix::rotation(degrees * graphics::radiansPerDegree); }

/// The glyphs of one direction, in the order of drawing.
struct Direction {
    graphics::Matrix fromPage;
    LineGlyphs glyphs;
};

Direction& directionAt(std::map<double, Direction>& directions, double angle) {
    const auto near = directions.lower_bound(angle - threshold::sameAngleDegrees);
    if (near != directions.end() && near->first <= angle + threshold::sameAngleDegrees) return near->second;
    return directions[angle] = {turnBy(-angle)};
}

std::map<double, Direction> sortByDirection(const DrawnPage& page, std::span<const std::uint32_t> given) {
    GlyphNumbers numbers(given.begin(), given.end());
    if (!std::ranges::is_sorted(numbers)) std::ranges::sort(numbers);

    std::map<double, Direction> directions;
    Direction* direction = &directions[0];
    direction->glyphs.reserve(numbers.size());
    double angle = 0;
    for (const std::uint32_t number : numbers) {
        const PageGlyph& glyph = page.glyphs[number];
        const Look& look = page.looks[glyph.look];
        if (look.angle != angle) direction = &directionAt(directions, angle = look.angle);
        const graphics::Point origin = direction->fromPage({glyph.x, glyph.y});
        const float left = origin.x, baseLine = origin.y, size = look.size;
        direction->glyphs.push_back(
            {left, left + glyph.advance, baseLine, size, number, 0, kindOf(page.textOf(glyph))});
    }
    return directions;
}

bool hasOnlyWideBlanks(const Line& line) {
    if (line.segments.size() < 2 || std::ranges::any_of(line.segments, &Segment::hasLeader)) return false;
    double narrowest = line.width(), widest = 0;
    for (std::size_t i = 1; i < line.words.size(); ++i) {
        const double gap = line.words[i].left - line.words[i - 1].right;
        narrowest = std::min(narrowest, gap);
        widest = std::max(widest, gap);
    }
    return widest <= threshold::justifiedBlankRatio * narrowest &&
           widest <= threshold::widestJustifiedBlankEm * line.size;
}

// Only a neighbour of plain text with the same edges tells a justified line from a row of a table.
bool isJustified(std::span<const Line> lines, std::size_t i) {
    const auto agrees = [&](std::size_t other) {
        return other < lines.size() && lines[other].segments.size() == 1 &&
               std::abs(lines[other].right - lines[i].right) <= threshold::justifiedEdge &&
               std::abs(lines[other].left - lines[i].left) <= threshold::widestJustifiedBlankEm * lines[i].size;
    };
    return hasOnlyWideBlanks(lines[i]) && (agrees(i - 1) || agrees(i + 1));
}

std::vector<Line> linesOf(const DrawnPage& page, const LineGlyphs& glyphs) {
    std::vector<LineGlyphs> rows = findRows(glyphs);
    findFractions(rows);
    std::vector<Line> lines;
    lines.reserve(rows.size());
    // A single line, as in a cell, tells less than the page.
    ReadingDirection direction;
    for (const LineGlyph& glyph : glyphs) direction.add(glyph.kind);
    const bool rightToLeft = rows.size() > 1 ? direction.isRightToLeft() : page.rightToLeft;
    for (const LineGlyphs& row : rows) lines.push_back(composeLine(page, row, WideGaps::tabs, rightToLeft));
    for (std::size_t i = 0; i < lines.size(); ++i) {
        if (isJustified(lines, i)) lines[i] = composeLine(page, rows[i], WideGaps::blanks, rightToLeft);
    }
    return lines;
}

// A line that is nearly level counts as level, where its middle is.
void layLevel(Line& line, double angle) {
    const graphics::Point middle{line.centre(), line.baseLine}, shift = turnBy(angle)(middle) - middle;
    const auto move = [&](Extent& extent) { extent.left += shift.x, extent.right += shift.x; };
    move(line);
    std::ranges::for_each(line.segments, move);
    std::ranges::for_each(line.words, move);
    line.baseLine += shift.y;
    line.box.x += shift.x;
    line.box.y += shift.y;
}

void layOnPage(Line& line, Line::Kind kind, double angle) {
    line.kind = kind;
    line.angle = kind == Line::turned ? angle : 0;
    line.box = turnBy(angle).around(line.box);
}

}  // namespace

std::vector<Line> findLines(const DrawnPage& page, std::span<const std::uint32_t> glyphs) {
    std::map<double, Direction> directions = sortByDirection(page, glyphs);
    std::vector<Line> lines = linesOf(page, takeVerticalGlyphs(directions[0].glyphs));
    for (Line& line : lines) layOnPage(line, Line::vertical, downwardsDegrees);

    for (const auto& [angle, direction] : directions) {
        const bool isLevel = std::min(angle, wholeTurnDegrees - angle) <= threshold::levelDegrees;
        for (Line& line : linesOf(page, direction.glyphs)) {
            isLevel ? layLevel(line, angle) : layOnPage(line, Line::turned, angle);
            lines.push_back(std::move(line));
        }
    }
    const auto rank = [](const Line& line) {
        return std::pair(line.kind, line.kind == Line::level ? line.baseLine : 0);
    };
    if (!std::ranges::is_sorted(lines, {}, rank)) std::ranges::stable_sort(lines, {}, rank);
    return lines;
}

}  // namespace folioport::docxrenderer
