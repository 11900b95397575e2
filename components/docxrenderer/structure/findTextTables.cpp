#include "components/docxrenderer/structure/findTextTables.h"

#include <algorithm>

#include "components/docxrenderer/structure/DrawnText.h"
#include "components/docxrenderer/tables/CellFinder.h"
#include "components/docxrenderer/thresholds.h"

namespace folioport::docxrenderer {

namespace {

/// A row of such a table, if it has several cells; else any lines.
struct TextRow {
    std::span<const Line> lines;
    graphics::Box box;
    std::vector<DrawnGroup> cells;  // from the left
    bool isTorn = false;            // when it is read line by line

    Extent gutter(std::size_t number) const { return {cells[number - 1].box.right(), cells[number].box.x}; }
};

/// Marks of a list may be drawn apart from its text.
bool areMarksAndText(const std::vector<DrawnGroup>& cells) {
    if (cells.size() != 2) return false;
    const Stretch& first = cells.front().texts.front().lines.front();
    const bool rightToLeft = first.line->rightToLeft;
    return cells[rightToLeft].box.width <= threshold::stackedWordEm * first.size ||
           cells[!rightToLeft].box.width <= first.size;
}

/// Labels of the paragraphs beside them stand apart.
bool areLabels(const DrawnGroup& cell) {
    const auto areClose = [](const DrawnText& above, const DrawnText& next) {
        const Stretch &last = above.lines.back(), &first = next.lines.front();
        return first.baseLine - last.baseLine <= threshold::widestPitchEm * last.size;
    };
    return cell.texts.size() > 2 && std::ranges::adjacent_find(cell.texts, areClose) == cell.texts.end();
}

/// Whether a text that runs on has others beside it in the same cell: they would be read between its lines.
bool mixesTexts(const DrawnGroup& cell) {
    return std::ranges::any_of(cell.texts, [&](const DrawnText& text) {
        const double em = text.lines.front().size;
        return text.runsOn() && std::ranges::any_of(cell.texts, [&](const DrawnText& other) {
                   const graphics::Box common = text.box().intersection(other.box());
                   return common.height > threshold::overlapEm * em && -common.width > threshold::textGutterEm * em;
               });
    });
}

/// Whether entries stand in step in several cells, as stations with their times, or words with their translations: they
/// are rows themselves. A text that goes on in the next line begins there with a small letter, or is longer than
/// others.
bool areRows(const TextRow& row) {
    const auto isEntry = [](const Stretch& line) {
        return !line.beginsInside() || line.segment->runs.front().text.substr(1, 1) == ")";  // as "a) Nile"
    };
    const auto linesOf = [](const DrawnGroup& cell) {
        std::size_t lines = 0;
        for (const DrawnText& text : cell.texts) lines += text.lines.size();
        return lines;
    };
    const std::size_t most = linesOf(*std::ranges::max_element(row.cells, {}, linesOf));
    int inStep = 0;
    for (const DrawnGroup& cell : row.cells) {
        const std::size_t lines = linesOf(cell);
        if (lines == 1) continue;
        if (lines < most || cell.box.width >= threshold::columnSegmentEm * cell.texts.front().lines.front().size)
            return false;
        inStep += lines >= threshold::fewestEntries || std::ranges::all_of(cell.texts, [&](const DrawnText& text) {
                      return std::ranges::all_of(text.lines, isEntry);
                  });
    }
    return inStep > 1;
}

/// Browsers draw what floats beside a text first, then its heading: that one stands above the row.
std::span<const Line> withoutHeading(std::span<const Line> lines) {
    const Line& heading = lines.front();
    const auto text = std::ranges::find_if(
        lines, [&](const Line& line) { return heading.size > threshold::headingSizes[1] * line.size; });
    const auto start = [](const Line& line) { return asRead(line, line.rightToLeft).left; };
    const bool isAbove =
        text != lines.end() && isWithin(threshold::sameStartEm * text->size, start(heading), start(*text));
    return isAbove ? std::span(text, lines.end()) : lines;
}

TextRow rowOf(const DrawnGroup& group) {
    TextRow row{.box = group.box, .cells = divide(group.texts, &graphics::Box::width, -threshold::textGutterEm)};
    std::ranges::sort(row.cells, {}, [](const DrawnGroup& cell) { return cell.box.x; });
    const Line *first = group.texts.front().lines.front().line, *last = first;
    double height = 0;
    for (const DrawnText& text : group.texts) {
        first = std::min(first, text.lines.front().line);
        last = std::max(last, text.lines.back().line);
        if (!text.runsOn()) continue;
        height += text.box().height;
        row.isTorn |= text.isTorn();
    }
    row.lines = {first, last + 1};
    const auto isColumn = [](const DrawnGroup& cell) { return cell.texts.size() > threshold::mostCellTexts; };
    row.isTorn &= row.cells.size() > 1 && std::ranges::none_of(row.cells, isColumn) && 2 * height >= row.box.height &&
                  !areMarksAndText(row.cells) && std::ranges::none_of(row.cells, areLabels) &&
                  std::ranges::none_of(row.cells, mixesTexts) && !areRows(row);
    if (row.isTorn) row.lines = withoutHeading(row.lines);
    return row;
}

/// A tall formula within a paragraph looks like a row with narrow gutters. Lines that begin like it stand close to it.
bool standsInText(const TextRow& row, const TextRow& other) {
    const double em = other.lines.front().size;
    for (std::size_t i = 1; i < row.cells.size(); ++i)
        if (row.gutter(i).width() >= threshold::gutterEm * em) return false;
    const double white = std::max(row.box.y, other.box.y) - std::min(row.box.bottom(), other.box.bottom());
    return other.cells.size() == 1 && white < threshold::looseRowEm * em &&
           isWithin(threshold::sameStartEm * em, row.box.x, other.box.x);
}

/// From the top.
std::vector<TextRow> rowsOf(const std::vector<DrawnText>& texts) {
    std::vector<TextRow> rows;
    for (const DrawnGroup& group : divide(texts, &graphics::Box::height, threshold::overlapEm))
        rows.push_back(rowOf(group));
    std::ranges::sort(rows, {}, [](const TextRow& row) { return row.lines.data(); });
    for (std::size_t i = 0; i < rows.size(); ++i) {
        if ((i > 0 && standsInText(rows[i], rows[i - 1])) ||
            (i + 1 < rows.size() && standsInText(rows[i], rows[i + 1])))
            rows[i].isTorn = false;
    }
    return rows;
}

/// The gutters of some rows, as far as they are free in all that have them.
class TextGutters {
public:
    /// Whether the rows before have the gutters of this one.
    bool holds(const TextRow& row) const {
        for (std::size_t i = 1; i < row.cells.size(); ++i)
            if (std::ranges::none_of(strips_, [&](Extent strip) { return strip.touches(row.gutter(i)); })) return false;
        return true;
    }

    void add(const TextRow& row) {
        for (std::size_t i = 1; i < row.cells.size(); ++i) {
            const Extent gutter = row.gutter(i);
            bool isKnown = false;
            for (Extent& strip : strips_) {
                if (!gutter.touches(strip)) continue;
                strip = {std::max(strip.left, gutter.left), std::min(strip.right, gutter.right)};
                isKnown = true;
            }
            if (!isKnown) strips_.insert(std::ranges::upper_bound(strips_, gutter.left, {}, &Extent::left), gutter);
        }
    }

    TextTable tableOf(const DrawnPage& page, std::span<const TextRow> rows, Extent reach) const {
        TextTable found{{rows.front().lines.begin(), rows.back().lines.end()}};
        auto& [columnLines, rowLines, cells] = found.table;
        double bottom = 0;
        for (const TextRow& row : rows) {
            reach = Extent{row.box.x, row.box.right()}.joined(reach);
            bottom = std::max(bottom, row.box.bottom());
            rowLines.push_back(row.lines.front().box.y);
        }
        rowLines.push_back(bottom);
        columnLines.push_back(reach.left);
        // A text has room nearly up to the next one.
        const Line& first = rows.front().lines.front();
        const double gap = threshold::textGutterEm * first.size;
        for (const Extent strip : strips_)
            columnLines.push_back(first.rightToLeft ? std::min(strip.centre(), strip.left + gap)
                                                    : std::max(strip.centre(), strip.right - gap));
        columnLines.push_back(reach.right);
        for (std::size_t row = 0; row < rows.size(); ++row) {
            std::size_t column = 0;
            for (const DrawnGroup& cell : rows[row].cells) {
                const bool isLast = &cell == &rows[row].cells.back();
                const std::size_t end =
                    isLast ? columnLines.size() - 1
                           : std::ranges::lower_bound(columnLines, (&cell + 1)->box.x) - columnLines.begin() - 1;
                cells.push_back({.row = row,
                                 .column = column,
                                 .columnSpan = end - column,
                                 .box = graphics::Box::between({columnLines[column], rowLines[row]},
                                                               {columnLines[end], rowLines[row + 1]})});
                found.texts.push_back(std::ranges::any_of(cell.texts, &DrawnText::showsWidth));
                column = end;
            }
        }
        const CellFinder finder(found.table);
        for (const Line& line : found.lines) {
            for (const std::uint32_t number : line.glyphs) {
                const PageGlyph& glyph = page.glyphs[number];
                const graphics::Point place{glyph.x + glyph.advance / 2, line.box.centre().y};
                cells[finder.cellAt(place)].glyphs.push_back(number);
            }
        }
        return found;
    }

private:
    std::vector<Extent> strips_;  // from the left
};

bool goesOn(const TextRow& above, const TextRow& next) {
    return next.cells.size() > 1 && next.lines.data() == above.lines.data() + above.lines.size() &&
           next.box.y - above.box.bottom() <= threshold::besideTextEm * next.lines.front().size;
}

}  // namespace

std::vector<TextTable> findTextTables(const DrawnPage& page, const std::vector<Line>& lines, Extent reach) {
    const std::vector<Stretch> stretches = stretchesOf(drawnPartsOf(page, lines));
    const std::vector<DrawnText> texts = textsOf(stretches);
    const std::vector<TextRow> rows = rowsOf(texts);
    std::vector<TextTable> tables;
    const Line* done = lines.data();
    for (auto row = rows.begin(); row != rows.end(); ++row) {
        if (!row->isTorn || row->lines.data() < done) continue;
        TextGutters grid, tried;
        tried.add(*row);
        auto last = row;
        for (auto next = row + 1;
             next != rows.end() && goesOn(*(next - 1), *next) && (next->isTorn || tried.holds(*next)); ++next) {
            tried.add(*next);
            if (next->isTorn) last = next;
        }
        for (auto one = row; one <= last; ++one) grid.add(*one);
        tables.push_back(grid.tableOf(page, {row, last + 1}, reach));
        done = last->lines.data() + last->lines.size();
        row = last;
    }
    return tables;
}

}  // namespace folioport::docxrenderer
