#include "components/docxrenderer/tables/orderByRows.h"

#include <algorithm>

#include "components/docxrenderer/text/characterKinds.h"
#include "components/docxrenderer/text/lineText.h"
#include "components/docxrenderer/thresholds.h"

namespace folioport::docxrenderer {
namespace {

using Column = std::span<const DrawnWords>;

bool areRuled(const std::vector<Column>& columns, const LevelEdges& edges) {
    const Column first = columns.front(), last = columns.back();
    for (std::size_t row = 1; row < first.size(); ++row) {
        const auto [left, right] = std::minmax({first[row].box.centre().x, last[row].box.centre().x});
        if (!edges.part(first[row - 1], first[row], {left, right})) return false;
    }
    return true;
}

/// Where lines begin with small letters, they are those of a text, unless all of the second column do so and none of
/// the first. A column of nothing but numbers may belong to a chart.
bool areTable(const std::vector<Column>& columns, const DrawnPage& page, const LevelEdges& edges) {
    const auto isSmall = [&](const DrawnWords& words) { return beginsSmall(textOf(page, words)); };
    const auto hasSmall = [&](Column column) { return std::ranges::any_of(column, isSmall); };
    const auto isWord = [&](const DrawnWords& words) { return kindOf(textOf(page, words)) >= CharacterKind::letter; };
    const auto hasWord = [&](Column column) { return std::ranges::any_of(column, isWord); };
    if (std::ranges::none_of(columns, hasSmall))
        return std::ranges::all_of(columns, hasWord) && areRuled(columns, edges);

    const auto isLong = [](const DrawnWords& words) {
        return words.box.width >= threshold::columnSegmentEm * words.size;
    };
    const auto isTerm = [&](const DrawnWords& words) { return isWord(words) && !isSmall(words) && !isLong(words); };
    const Column terms = columns[0], meanings = columns[1];
    const bool hasHead = isBold(page, meanings.front()) && !isBold(page, meanings.back());
    return columns.size() == 2 && std::ranges::all_of(terms, isTerm) &&
           std::ranges::all_of(meanings.subspan(hasHead), isSmall) && std::ranges::any_of(meanings, isLong);
}

/// Whether the lower line is the next one of a column that begins with these.
bool goesOn(const DrawnWords& above, const DrawnWords& next, Column column) {
    const double step = column[1].baseLine - column[0].baseLine;
    return isWithin(threshold::overlapEm * above.size, next.baseLine - above.baseLine, step) &&
           isWithin(threshold::sizeShare * above.size, next.size, above.size);
}

}  // namespace

void orderByRows(const DrawnPage& page, const LevelEdges& edges, std::vector<DrawnWords>& words) {
    const auto isBeside = [&](const DrawnWords& one, const DrawnWords& next) {
        const double white =
            asRead(next.extent(), page.rightToLeft).left - asRead(one.extent(), page.rightToLeft).right;
        return isWithin(threshold::baseLineNoiseEm * one.size, one.baseLine, next.baseLine) &&
               white >= threshold::tabEm * one.size;
    };
    auto top = words.begin();  // of lines that were drawn from top to bottom
    for (auto next = top; next != words.end(); ++next) {
        if (next == top || next[-1].isAbove(*next)) continue;
        const double line = next->baseLine - threshold::baseLineNoiseEm * next->size;
        const auto first = std::ranges::lower_bound(top, next, line, {}, &DrawnWords::baseLine);
        const auto above = std::exchange(top, next);
        std::vector<Column> columns{{first, next}};
        const std::size_t rows = columns[0].size();
        if (rows < threshold::fewestEntries) continue;
        while (words.end() - next >= std::ssize(columns[0]) &&
               std::ranges::equal(columns.back(), Column(next, rows), isBeside)) {
            columns.emplace_back(next, rows);
            next += rows;
        }
        if (columns.size() == 1) continue;
        top = next - rows;
        const bool areWhole = (first == above || !goesOn(first[-1], first[0], columns[0])) &&
                              (next == words.end() || !goesOn(next[-1], next[0], columns[0]));
        if (areWhole && areTable(columns, page, edges)) {
            std::vector<DrawnWords> ordered;
            for (std::size_t row = 0; row < rows; ++row)
                for (const Column column : columns) ordered.push_back(column[row]);
            std::ranges::copy(ordered, first);
            top = next;
        }
        --next;
    }
}

}  // namespace folioport::docxrenderer
