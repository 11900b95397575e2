#include "components/docxrenderer/tables/findOpenGrids.h"

#include <algorithm>
#include <cmath>

#include "components/docxrenderer/structure/ListMark.h"
#include "components/docxrenderer/tables/GridLines.h"
#include "components/docxrenderer/tables/TableColumns.h"
#include "components/docxrenderer/tables/isOpenTable.h"
#include "components/docxrenderer/text/characterKinds.h"
#include "components/docxrenderer/thresholds.h"

namespace folioport::docxrenderer {
namespace {

using Extents = std::vector<Extent>;

/// From the left, what the words of a row take.
Extents cellsOf(const DrawnRow& row) {
    Extents all;
    for (const DrawnWords& words : row.words) all.push_back(words.extent());
    std::ranges::sort(all, {}, &Extent::left);
    Extents cells;
    for (const Extent& words : all) {
        if (!cells.empty() && words.left < cells.back().right)
            cells.back() = cells.back().joined(words);
        else
            cells.push_back(words);
    }
    return cells;
}

bool touch(Extent one, Extent other) { return one.left < other.right && other.left < one.right; }

/// Whether most cells of a head lie above one of the row below, though they may be centred, and none lies above two.
/// The corner may be empty.
bool isHeadOf(const Extents& head, const Extents& row) {
    const auto partnersOf = [](const Extent& cell, const Extents& others) {
        return std::ranges::count_if(others, [&](const Extent& other) { return touch(cell, other); });
    };
    const auto isAlone = [&](const Extent& cell) { return partnersOf(cell, row) == 0; };
    return head.size() > 1 && head.size() <= row.size() && row.size() <= head.size() + 1 &&
           2 * std::ranges::count_if(head, isAlone) < std::ssize(head) &&
           std::ranges::none_of(head, [&](const Extent& cell) { return partnersOf(cell, row) > 1; }) &&
           std::ranges::none_of(row, [&](const Extent& cell) { return partnersOf(cell, head) > 1; });
}

/// Whether each cell of the lower row begins, ends or has its middle where one of the upper row does.
bool areInStep(const Extents& above, const Extents& below) {
    return std::ranges::all_of(below, [&](const Extent& cell) {
        return std::ranges::any_of(above, [&](const Extent& other) {
            return isWithin(threshold::samePlace, cell.left, other.left) ||
                   isWithin(threshold::samePlace, cell.right, other.right) ||
                   isWithin(threshold::samePlace, cell.centre(), other.centre());
        });
    });
}

/// Rows that may be a table.
struct RowGroup {
    std::vector<DrawnRow> rows;
    Extents columns;
};

bool isAcross(const DrawnRow& row, double line) {
    return std::ranges::any_of(row.words, [&](const DrawnWords& words) {
        return words.box.x < line - threshold::samePlace && words.box.right() > line + threshold::samePlace;
    });
}

/// The lines of a cell may have been drawn with those beside them. They leave the first column empty, and stand closer
/// than rows.
void joinLinesOfCells(RowGroup& group, bool rightToLeft) {
    const Extent first = rightToLeft ? group.columns.back() : group.columns.front();
    const auto beginsRow = [&](const DrawnRow& row) {
        return std::ranges::any_of(row.words, [&](const DrawnWords& words) {
            return words.box.x < first.right && first.left < words.box.right();
        });
    };
    const auto gapAbove = [&](std::size_t row) { return group.rows[row].box.y - group.rows[row - 1].box.bottom(); };
    double betweenRows = std::numeric_limits<double>::infinity(), inRows = -betweenRows;
    for (std::size_t i = 1; i < group.rows.size(); ++i) {
        if (beginsRow(group.rows[i]))
            betweenRows = std::min(betweenRows, gapAbove(i));
        else
            inRows = std::max(inRows, gapAbove(i));
    }
    if (inRows + threshold::overlapEm * group.rows.front().em() > betweenRows) return;
    std::vector<DrawnRow> joined;
    for (const DrawnRow& row : group.rows) {
        if (joined.empty() || beginsRow(row)) {
            joined.push_back(row);
        } else {
            DrawnRow& above = joined.back();
            above.words = {above.words.data(), above.words.size() + row.words.size()};
            above.box = above.box.joined(row.box);
        }
    }
    group.rows = std::move(joined);
}

/// A line of the page that may be one of a table.
struct Edge : Extent {
    double at = 0;
    bool isRule = false;
};

/// The rules and edges of grounds that lie level or upright, by their places.
std::vector<Edge> edgesOf(const DrawnPage& page, std::span<const Rule> rules, bool areLevel) {
    std::vector<Edge> edges;
    for (const Rule& rule : rules)
        if (rule.isLevel == areLevel && page.marks[rule.marks.front()].use != Mark::taken)
            edges.push_back({{rule.from, rule.to}, rule.at, true});
    for (const Mark& mark : page.marks) {
        if (mark.use != Mark::art || mark.kind != Mark::rectangle) continue;
        const graphics::Box& box = mark.box;
        const Extent along = areLevel ? Extent{box.x, box.right()} : Extent{box.y, box.bottom()};
        edges.push_back({along, areLevel ? box.y : box.x});
        edges.push_back({along, areLevel ? box.bottom() : box.right()});
        if (edges.size() > threshold::mostRules) return {};
    }
    std::ranges::sort(edges, {}, &Edge::at);
    return edges;
}

class GridFinder {
public:
    GridFinder(const DrawnPage& page, const DrawnRows& drawn, std::span<const Rule> rules,
               const std::vector<bool>& isTaken)
        : page_(page), drawn_(drawn), rules_(rules), isTaken_(isTaken), measures_(page, drawn) {}

    std::vector<OpenGrid> find() {
        std::vector<OpenGrid> grids;
        for (std::size_t first = 0; first < drawn_.rows.size() && grids.size() < threshold::mostOpenTables;) {
            RowGroup group = groupFrom(first);
            first += std::max<std::size_t>(group.rows.size(), 1);
            if (group.rows.size() < 2) continue;
            joinLinesOfCells(group, page_.rightToLeft);
            if (isOpenTable(page_, measures_, group.rows, group.columns)) grids.push_back(gridOf(group));
        }
        return grids;
    }

private:
    bool isFree(const DrawnRow& row) const {
        return std::ranges::none_of(row.words, [&](const DrawnWords& words) { return isTaken_[words.first]; });
    }

    /// The rows from this one on that leave the same white free. A single line between them may run over it. One that
    /// stands further apart than those before, and begins elsewhere, is of another table.
    RowGroup groupFrom(std::size_t first) const {
        const std::vector<DrawnRow>& rows = drawn_.rows;
        if (rows[first].isText) return {};
        TableColumns columns;
        std::size_t end = first;
        double widestGap = 0;
        for (std::size_t next = first; next < rows.size(); ++next) {
            const DrawnRow& row = rows[next];
            if (!isFree(row) || (next > first && !(follows(rows[next - 1], row) && areAlike(rows[first], row)))) break;
            if (end > first && beginsList(rows[next - 1], row)) break;
            Extents cells = cellsOf(row);
            if (cells.size() == 1 && (end == first || beginsLine(cells.front(), columns))) {
                if (next > end || end == first || row.words.size() > 1) break;
                continue;
            }
            if (end > first) {
                const double gap =
                    next > end ? std::numeric_limits<double>::infinity() : row.box.y - rows[next - 1].box.bottom();
                const bool isApart = gap > (end > first + 1 ? widestGap + threshold::overlapEm * row.em() : row.em()) ||
                                     !areAlike(rows[end - 1], row, threshold::headingSizes[2]);
                const Extents above = cellsOf(rows[end - 1]);
                const bool isBelowHead = next == first + 1 &&
                                         rows[first].box.height <= threshold::headHeightEm * row.em() &&
                                         isHeadOf(above, cells);
                if (isApart && !isBelowHead && !areInStep(above, cells)) break;
                if (next == end) widestGap = std::max(widestGap, gap);
            }
            if (!columns.add(std::move(cells))) break;
            end = next + 1;
        }
        if (end == first) return {};
        columns.joinLooseWords(threshold::widestBlankEm * rows[first].em());
        columns.joinHeads();
        return {{rows.begin() + first, rows.begin() + end}, columns.places()};
    }

    /// The last glyph of the bullet or number with which the row begins. "1.50" is none.
    std::optional<std::uint32_t> endOfMark(const DrawnRow& row) const {
        const DrawnWords& words = row.words.front();
        const auto textAt = [&](std::uint32_t glyph) { return page_.textOf(page_.glyphs[glyph]); };
        std::uint32_t end = words.first;
        if (beginsWithBullet(textAt(end))) return end;
        while (end < words.last && kindOf(textAt(end)) == CharacterKind::digit) ++end;
        const bool isNumber = end > words.first && (textAt(end) == "." || textAt(end) == ")") &&
                              (end == words.last || kindOf(textAt(end + 1)) == CharacterKind::blank);
        return isNumber ? std::optional(end) : std::nullopt;
    }

    /// Whether a list begins here, as below a table, or a question above its answers. But "4. May" may stand in a cell.
    bool beginsList(const DrawnRow& above, const DrawnRow& row) const {
        const auto end = row.words.size() <= 2 ? endOfMark(row) : std::nullopt;
        return end && (row.words.size() == 1 || end == row.words.front().last) && !endOfMark(above);
    }

    /// Else it is the second line of a cell, or a sum.
    bool beginsLine(Extent cell, const TableColumns& columns) const {
        return page_.rightToLeft ? cell.right > columns.places().back().left
                                 : cell.left < columns.places().front().right;
    }

    static bool follows(const DrawnRow& above, const DrawnRow& row) {
        return row.followsLast && row.box.y - above.box.bottom() <= threshold::besideTextEm * row.em();
    }

    /// A much larger or smaller one is a heading or a note.
    static bool areAlike(const DrawnRow& one, const DrawnRow& other, double mostRatio = threshold::headingSizes[1]) {
        const auto [smaller, larger] = std::minmax({one.em(), other.em()});
        return larger < mostRatio * smaller;
    }

    /// The edge nearest to `wanted`, rules first.
    static const Edge* edgeIn(const std::vector<Edge>& edges, Extent range, double wanted, Extent along) {
        const Edge* best = nullptr;
        const auto rank = [&](const Edge& edge) { return std::pair(!edge.isRule, std::abs(edge.at - wanted)); };
        for (auto edge = std::ranges::lower_bound(edges, range.left, {}, &Edge::at);
             edge != edges.end() && edge->at <= range.right; ++edge) {
            if (edge->left < along.right && along.left < edge->right && (!best || rank(*edge) < rank(*best)))
                best = &*edge;
        }
        return best;
    }

    OpenGrid gridOf(const RowGroup& group) {
        const auto& [rows, columns] = group;
        if (level_.empty() && upright_.empty()) {
            level_ = edgesOf(page_, rules_, true);
            upright_ = edgesOf(page_, rules_, false);
        }
        OpenGrid grid{.firstGlyph = rows.front().words.front().first, .lastGlyph = rows.back().words.back().last};
        Table& table = grid.table;
        placeLines(group, table);

        const GridLines level = linesAt(table.rowLines, true, table, grid.rules);
        std::vector<const Rule*> uprightRules;
        const GridLines upright = linesAt(table.columnLines, false, table, uprightRules);
        std::ranges::copy(uprightRules, std::back_inserter(grid.rules));
        for (std::size_t row = 0; row < rows.size(); ++row) {
            for (std::size_t column = 0, end; column < columns.size(); column = end) {
                for (end = column + 1; end < columns.size() && isAcross(rows[row], table.columnLines[end]);) ++end;
                table.cells.push_back({.row = row,
                                       .column = column,
                                       .columnSpan = end - column,
                                       .box = graphics::Box::between({table.columnLines[column], table.rowLines[row]},
                                                                     {table.columnLines[end], table.rowLines[row + 1]}),
                                       .left = upright.border(column, row),
                                       .top = level.border(row, column),
                                       .right = upright.border(end, row),
                                       .bottom = level.border(row + 1, column)});
            }
        }
        return grid;
    }

    void placeLines(const RowGroup& group, Table& table) const {
        const auto& [rows, columns] = group;
        graphics::Box box = rows.front().box;
        for (const DrawnRow& row : rows) box = box.joined(row.box);
        const double em = rows.front().em(), slack = threshold::overlapEm * em, reach = threshold::outerEdgeEm * em;
        double margin = threshold::widestCellMargin / 2;
        for (std::size_t i = 1; i < columns.size(); ++i)
            margin = std::min(margin, (columns[i].left - columns[i - 1].right) / 2);

        double leading = slack;  // a line of text is that much higher than its letters, on both sides
        for (std::size_t i = 1; i < rows.size(); ++i)
            leading = std::clamp((rows[i].box.y - rows[i - 1].box.bottom()) / 2, 0.0, leading);

        const Extent text{box.x, box.right()};
        Extent lines = {text.right, text.left};
        const auto addRowLine = [&](double from, double to, double otherwise) {
            const Edge* found = edgeIn(level_, {from, to}, otherwise, text);
            const double at = found ? found->at : otherwise;
            table.rowLines.push_back(table.rowLines.empty() ? at : std::max(at, table.rowLines.back() + 1));
            if (!found) return;
            for (auto edge = std::ranges::lower_bound(level_, found->at - threshold::sameRuleLine, {}, &Edge::at);
                 edge != level_.end() && edge->at <= found->at + threshold::sameRuleLine; ++edge)
                if (edge->left < text.right && text.left < edge->right) lines = lines.joined(*edge);
        };
        addRowLine(box.y - reach, box.y + slack, box.y - leading);
        for (std::size_t i = 1; i < rows.size(); ++i) {
            const double above = rows[i - 1].box.bottom(), below = rows[i].box.y;
            addRowLine(above - slack, below + slack, (above + below) / 2);
        }
        addRowLine(box.bottom() - slack, box.bottom() + reach, box.bottom() + leading);

        const bool reachLeft = lines.left < text.left + threshold::sameGridLine;
        const bool reachRight = lines.right > text.right - threshold::sameGridLine;
        table.columnLines.push_back(reachLeft ? std::min(lines.left, text.left) : text.left - margin);
        for (std::size_t i = 1; i < columns.size(); ++i) {
            const double left = columns[i - 1].right, right = columns[i].left;
            const double usual = endsInStep(rows, columns[i - 1]) ? left + margin : right - margin;
            const Edge* edge = edgeIn(upright_, {left, right}, usual, {box.y, box.bottom()});
            table.columnLines.push_back(edge ? edge->at : usual);
        }
        table.columnLines.push_back(reachRight ? std::max(lines.right, text.right) : text.right + margin);
    }

    static bool endsInStep(std::span<const DrawnRow> rows, Extent column) {
        std::ptrdiff_t leaning = 0;
        for (const DrawnRow& row : rows) {
            for (const DrawnWords& words : row.words) {
                leaning += isWithin(threshold::samePlace, words.box.right(), column.right);
                leaning -= isWithin(threshold::samePlace, words.box.x, column.left);
            }
        }
        return leaning > 0;
    }

    /// Answers the lines of one direction, with the borders that rules give them.
    GridLines linesAt(const std::vector<double>& places, bool areLevel, const Table& table,
                      std::vector<const Rule*>& used) const {
        Grid grid;
        const graphics::Box box = table.box().grown(threshold::sameGridLine);
        for (const Rule& rule : rules_) {
            if (rule.isLevel != areLevel || !rule.box.touches(box)) continue;
            const auto next = std::ranges::lower_bound(places, rule.at - threshold::sameGridLine);
            if (next != places.end() && *next <= rule.at + threshold::sameGridLine &&
                page_.marks[rule.marks.front()].use != Mark::taken)
                grid.rules.push_back(&rule);
        }
        GridLines lines(places, areLevel);
        used = lines.findBorders(page_, grid, GridLines(areLevel ? table.columnLines : table.rowLines, !areLevel));
        return lines;
    }

    const DrawnPage& page_;
    const DrawnRows& drawn_;
    std::span<const Rule> rules_;
    const std::vector<bool>& isTaken_;
    // These are of the whole page, and made when they are needed.
    PageMeasures measures_;
    std::vector<Edge> level_, upright_;
};

}  // namespace

std::vector<OpenGrid> findOpenGrids(const DrawnPage& page, const DrawnRows& drawn, std::span<const Rule> rules,
                                    const std::vector<bool>& isTaken) {
    return GridFinder(page, drawn, rules, isTaken).find();
}

}  // namespace folioport::docxrenderer
