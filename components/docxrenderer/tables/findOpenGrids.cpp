#include "components/docxrenderer/tables/findOpenGrids.h"

#include <algorithm>
#include <cmath>

#include "components/docxrenderer/tables/GridLines.h"
#include "components/docxrenderer/tables/findRowGroups.h"
#include "components/docxrenderer/tables/isOpenTable.h"
#include "components/docxrenderer/thresholds.h"

namespace folioport::docxrenderer {
namespace {

bool isAcross(const DrawnRow& row, double line) {
    return std::ranges::any_of(row.words, [&](const DrawnWords& words) {
        return words.box.x < line - threshold::samePlace && words.box.right() > line + threshold::samePlace;
    });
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

/// As that of a link.
bool underlines(const Edge& edge, const DrawnRow& row) {
    return std::ranges::any_of(row.words, [&](const DrawnWords& words) {
        return edge.isRule && edge.at < words.baseLine + threshold::underlineDepthEm * words.size &&
               edge.left > words.box.x - threshold::samePlace && edge.right < words.box.right() + threshold::samePlace;
    });
}

class GridFinder {
public:
    GridFinder(const DrawnPage& page, const DrawnRows& drawn, std::span<const Rule> rules,
               const std::vector<bool>& isTaken)
        : page_(page), drawn_(drawn), rules_(rules), isTaken_(isTaken), measures_(page, drawn) {}

    std::vector<OpenGrid> find() {
        std::vector<OpenGrid> grids;
        for (const RowGroup& group : findRowGroups(page_, drawn_, isTaken_)) {
            if (grids.size() == threshold::mostOpenTables) break;
            if (!isOpenTable(page_, measures_, group.rows, group.columns)) continue;
            measures_.leaveOut(group.rows);
            grids.push_back(gridOf(group));
        }
        return grids;
    }

private:
    /// The edge nearest to `wanted`, rules first, but for the underlines of the row above.
    static const Edge* edgeIn(const std::vector<Edge>& edges, Extent range, double wanted, Extent along,
                              const DrawnRow* above = nullptr) {
        const Edge* best = nullptr;
        const auto rank = [&](const Edge& edge) { return std::pair(!edge.isRule, std::abs(edge.at - wanted)); };
        for (auto edge = std::ranges::lower_bound(edges, range.left, {}, &Edge::at);
             edge != edges.end() && edge->at <= range.right; ++edge) {
            if (edge->touches(along) && (!best || rank(*edge) < rank(*best)) && !(above && underlines(*edge, *above)))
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
        const auto addRowLine = [&](double from, double to, double otherwise, const DrawnRow* rowAbove = nullptr) {
            const Edge* found = edgeIn(level_, {from, to}, otherwise, text, rowAbove);
            const double at = found ? found->at : otherwise;
            table.rowLines.push_back(table.rowLines.empty() ? at : std::max(at, table.rowLines.back() + 1));
            if (!found) return;
            for (auto edge = std::ranges::lower_bound(level_, found->at - threshold::sameRuleLine, {}, &Edge::at);
                 edge != level_.end() && edge->at <= found->at + threshold::sameRuleLine; ++edge)
                if (edge->touches(text)) lines = lines.joined(*edge);
        };
        addRowLine(box.y - reach, box.y + slack, box.y - leading);
        double deepest = reach - slack;  // below the text of a row, which may stand beside a picture
        for (std::size_t i = 1; i < rows.size(); ++i) {
            const double above = rows[i - 1].box.bottom(), below = rows[i].box.y;
            addRowLine(above - slack, below + slack, (above + below) / 2, &rows[i - 1]);
            deepest = std::max(deepest, table.rowLines.back() - above);
        }
        addRowLine(box.bottom() - slack, box.bottom() + deepest + slack, box.bottom() + leading, &rows.back());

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
