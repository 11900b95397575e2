#include "components/docxrenderer/structure/linesOfTable.h"

#include <algorithm>
#include <iterator>

#include "components/docxrenderer/structure/ListMark.h"
#include "components/docxrenderer/structure/direction.h"
#include "components/docxrenderer/text/lineText.h"
#include "components/docxrenderer/thresholds.h"

namespace folioport::docxrenderer {

namespace {

using Lines = std::span<const Line>;

bool holdsAllOf(const Table& table, Lines lines) {
    GlyphNumbers own, others;
    for (const Cell& cell : table.cells) std::ranges::copy(cell.glyphs, std::back_inserter(own));
    for (const Line& line : lines) std::ranges::copy(line.glyphs, std::back_inserter(others));
    std::ranges::sort(own);
    std::ranges::sort(others);
    return own == others;
}

/// With rules or grounds.
bool isRuled(const Table& table) {
    return std::ranges::any_of(table.cells, [](const Cell& cell) {
        return cell.left.width + cell.top.width + cell.right.width + cell.bottom.width > 0 || cell.shading;
    });
}

/// Most lines reach the end of the column: numbers stand at its edge, or the text is justified.
bool areFull(Lines lines, Extent reach) {
    const auto isFull = [&](const Line& line) {
        return isWithin(threshold::samePlace, asRead(line, line.rightToLeft).right,
                        asRead(reach, line.rightToLeft).right);
    };
    return 2 * std::ranges::count_if(lines, isFull) >= std::ssize(lines);
}

bool areItems(const DrawnPage& page, Lines lines) {
    const auto marks = findListMarks(page, lines);
    return 2 * std::ranges::count_if(marks, [](const auto& mark) { return mark.has_value(); }) >= std::ssize(marks);
}

/// From "a" or "A" on, as answers are, and the appendices in a contents.
bool areLettered(const DrawnPage& page, const Table& table) {
    std::string next;
    for (const Cell& cell : table.cells) {
        if (cell.column > 0 || cell.glyphs.empty()) continue;
        const std::string_view text = page.textOf(page.glyphs[cell.glyphs.front()]);
        if (next.empty()) next = text == "a" ? "a" : "A";
        if (text != next || cell.glyphs.size() > 2) return false;  // a blank may follow
        ++next.front();
    }
    return !next.empty();
}

/// In the middle of a sentence. A small raised letter begins a note.
bool goesOn(const Line& above, const Line& next) {
    return next.baseLine - above.baseLine <= threshold::widestPitchEm * above.size &&
           next.segments.front().runs.front().format.script == RunFormat::onLine && endsInsideSentence(textOf(above)) &&
           beginsInsideSentence(textOf(next));
}

/// Whether a text goes on below the number that stands before it, where it is alone in its row.
bool tearsText(const DrawnPage& page, const Table& table) {
    const auto isEmpty = [](const Cell& cell) { return cell.glyphs.empty(); };
    for (auto first = table.cells.begin(), next = first; first != table.cells.end(); first = next) {
        next = std::ranges::upper_bound(first, table.cells.end(), first->row, {}, &Cell::row);
        if (first->row > 0 && !isEmpty(*first) && std::all_of(first + 1, next, isEmpty) &&
            beginsInsideSentence(page.textOf(page.glyphs[first->glyphs.front()])))
            return true;
    }
    return false;
}

/// Whether the rows are rather a text or a list.
bool areText(const DrawnPage& page, const Table& table, Lines lines, Extent reach) {
    const std::size_t rows = table.rowLines.size() - 1, columns = table.columnLines.size() - 1;
    return tearsText(page, table) || (!isRuled(table) && (lines.size() >= 2 * rows || areFull(lines, reach))) ||
           (columns == 2 && (areItems(page, lines) || areLettered(page, table)));
}

}  // namespace

std::span<const Line> linesOfTable(const DrawnPage& page, const Table& table, const std::vector<Line>& column,
                                   Extent reach) {
    const graphics::Box box = table.box();
    const auto first = std::ranges::lower_bound(column, box.y, {}, &Line::baseLine);
    const auto end = std::ranges::lower_bound(first, column.end(), box.bottom(), {}, &Line::baseLine);
    const Lines lines(first, end);
    if (lines.empty() || !holdsAllOf(table, lines) || areText(page, table, lines, reach)) return {};
    return end != column.end() && goesOn(end[-1], *end) ? Lines() : lines;
}

}  // namespace folioport::docxrenderer
