#include "components/docxrenderer/tables/findRowGroups.h"

#include <algorithm>
#include <limits>
#include <optional>

#include "components/docxrenderer/structure/ListMark.h"
#include "components/docxrenderer/tables/TableColumns.h"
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

/// Whether most cells of a head lie above one of the row below, though they may be centred, and none lies above two.
/// The corner may be empty.
bool isHeadOf(const Extents& head, const Extents& row) {
    const auto partnersOf = [](const Extent& cell, const Extents& others) {
        return std::ranges::count_if(others, [&](const Extent& other) { return cell.touches(other); });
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

/// The lines of a cell may have been drawn with those beside them. They leave the first column empty, and stand closer
/// than rows.
void joinLinesOfCells(RowGroup& group, bool rightToLeft) {
    const Extent first = rightToLeft ? group.columns.back() : group.columns.front();
    const auto beginsRow = [&](const DrawnRow& row) {
        return std::ranges::any_of(row.words, [&](const DrawnWords& words) { return first.touches(words.extent()); });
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

class GroupFinder {
public:
    GroupFinder(const DrawnPage& page, const DrawnRows& drawn, const std::vector<bool>& isTaken)
        : page_(page), drawn_(drawn), isTaken_(isTaken) {}

    std::vector<RowGroup> find() const {
        std::vector<RowGroup> groups;
        for (std::size_t first = 0; first < drawn_.rows.size();) {
            RowGroup group = groupFrom(first);
            first += std::max<std::size_t>(group.rows.size(), 1);
            if (group.rows.size() < 2) continue;
            joinLinesOfCells(group, page_.rightToLeft);
            groups.push_back(std::move(group));
        }
        return groups;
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
            const double evenGap = widestGap + threshold::overlapEm * row.em();
            const bool isBelowRule = row.isRuledOff || (end > first + 1 && rows[first + 1].isRuledOff);
            const double widestRuled = end > first + 1 ? evenGap : threshold::widestRuledGapEm * row.em();
            if (!isFree(row) || (next > first && !(follows(rows[next - 1], row, isBelowRule ? widestRuled : 0) &&
                                                   areAlike(rows[first], row))))
                break;
            if (end > first && beginsList(rows[next - 1], row)) break;
            Extents cells = cellsOf(row);
            if (cells.size() == 1 && (end == first || beginsLine(cells.front(), columns))) {
                const bool isHeading = end > first && row.em() >= threshold::headingSizes[2] * rows[end - 1].em();
                // Below the empty corner of a head there may be two, as "Assets" and "Fixed assets".
                const bool isInCorner = end == first + 1 && std::ranges::none_of(columns.places(), [&](Extent place) {
                                            return place.touches(cells.front());
                                        });
                if (next > end + isInCorner || end == first || row.words.size() > 1 || isHeading) break;
                continue;
            }
            if (end > first) {
                const double gap =
                    next > end ? std::numeric_limits<double>::infinity() : row.box.y - rows[next - 1].box.bottom();
                const bool isApart = gap > (end > first + 1 ? evenGap : row.em()) ||
                                     !areAlike(rows[end - 1], row, threshold::headingSizes[2]);
                const Extents& above = columns.lastRow();
                const bool isBelowHead = (next == first + 1 || (end == first + 1 && cells.size() > above.size())) &&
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

    /// Rows with a line between them may stand further apart, and so may those below a head with a line.
    static bool follows(const DrawnRow& above, const DrawnRow& row, double widest) {
        return row.followsLast &&
               row.box.y - above.box.bottom() <= std::max(widest, threshold::besideTextEm * row.em());
    }

    /// A much larger or smaller one is a heading or a note.
    static bool areAlike(const DrawnRow& one, const DrawnRow& other, double mostRatio = threshold::headingSizes[1]) {
        const auto [smaller, larger] = std::minmax({one.em(), other.em()});
        return larger < mostRatio * smaller;
    }

    const DrawnPage& page_;
    const DrawnRows& drawn_;
    const std::vector<bool>& isTaken_;
};

}  // namespace

std::vector<RowGroup> findRowGroups(const DrawnPage& page, const DrawnRows& drawn, const std::vector<bool>& isTaken) {
    return GroupFinder(page, drawn, isTaken).find();
}

}  // namespace folioport::docxrenderer
