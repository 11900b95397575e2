#include "components/docxrenderer/structure/align.h"

#include <algorithm>
#include <functional>

#include "components/docxrenderer/structure/direction.h"
#include "components/docxrenderer/thresholds.h"

namespace folioport::docxrenderer {

namespace {

/// Whether one place of the lines is the same in all of them.
template <class Place>
bool agree(std::span<const Line> lines, bool rightToLeft, double tolerance, Place place) {
    const auto placeOf = [&](const Line& line) { return std::invoke(place, asRead(line, rightToLeft)); };
    return std::ranges::all_of(lines,
                               [&](const Line& line) { return isWithin(tolerance, placeOf(line), placeOf(lines[0])); });
}

double endOfFirstLine(const Paragraph& paragraph) {
    return asRead(paragraph.lines.front(), paragraph.rightToLeft).right;
}

Alignment alignmentOfLine(const Paragraph& paragraph, Extent reach) {
    const Line& line = paragraph.lines.front();
    if (paragraph.mark || line.segments.size() > 1) return Alignment::start;
    const Extent own = asRead(line, paragraph.rightToLeft), column = asRead(reach, paragraph.rightToLeft);
    const double before = (own.left - column.left) / line.size, after = (column.right - own.right) / line.size;
    if (before <= threshold::centredMarginEm) return Alignment::start;
    if (after > threshold::centredMarginEm && std::abs(before - after) < threshold::centredDifferenceEm)
        return Alignment::centre;
    return after <= threshold::sameEndEm ? Alignment::end : Alignment::start;
}

/// The first line may be indented, so of two lines the second must lie under it or at the start of the column.
bool isFlushStart(const Paragraph& paragraph, Extent reach) {
    const std::span<const Line> lines = paragraph.lines;
    const double sameStart = threshold::sameStartEm * paragraph.size();
    if (lines.size() > 2) return agree(lines.subspan(1), paragraph.rightToLeft, sameStart, &Extent::left);
    const auto startOf = [&](Extent extent) { return asRead(extent, paragraph.rightToLeft).left; };
    return isWithin(sameStart, startOf(lines[1]), startOf(lines[0])) ||
           isWithin(sameStart, startOf(lines[1]), startOf(reach));
}

Alignment alignmentOfLines(const Paragraph& paragraph, Extent reach) {
    const std::span<const Line> lines = paragraph.lines;
    const auto all = [&](double tolerance, auto place) {
        return agree(lines, paragraph.rightToLeft, tolerance, place);
    };
    if (!paragraph.mark) {
        if (all(threshold::samePlace, &Extent::centre) && !all(threshold::samePlace, &Extent::left))
            return Alignment::centre;
        if (!isFlushStart(paragraph, reach)) {
            if (all(threshold::sameEndEm * paragraph.size(), &Extent::right)) return Alignment::end;
            return all(threshold::sameStartEm * paragraph.size(), &Extent::centre) ? Alignment::centre
                                                                                   : Alignment::start;
        }
    }
    const auto full = lines.first(std::max<std::size_t>(2, lines.size() - 1));
    return agree(full, paragraph.rightToLeft, threshold::samePlace, &Extent::right) ? Alignment::justified
                                                                                    : Alignment::start;
}

}  // namespace

void align(std::span<Paragraph> paragraphs, Extent reach) {
    for (Paragraph& paragraph : paragraphs)
        paragraph.alignment =
            paragraph.lines.size() == 1 ? alignmentOfLine(paragraph, reach) : alignmentOfLines(paragraph, reach);

    // Two lines can't show that they are justified, but a longer paragraph of their column can.
    const auto model = std::ranges::find_if(paragraphs, [](const Paragraph& paragraph) {
        return paragraph.alignment == Alignment::justified && paragraph.lines.size() > 3;
    });
    if (model == paragraphs.end()) return;
    for (Paragraph& paragraph : paragraphs)
        if (paragraph.lines.size() == 2 && paragraph.alignment == Alignment::start &&
            isWithin(threshold::samePlace, endOfFirstLine(paragraph), endOfFirstLine(*model)))
            paragraph.alignment = Alignment::justified;
}

void alignColumnsAtEnd(TableBlock& table) {
    struct Entry {
        Extent line;
        Paragraph* paragraph;
    };
    std::vector<std::vector<Entry>> columns(table.table->columnLines.size());
    for (std::size_t i = 0; i < table.cells.size(); ++i) {
        const Cell& cell = table.table->cells[i];
        for (Block& block : table.cells[i].blocks) {
            auto* paragraph = std::get_if<Paragraph>(&block.content);
            if (!paragraph || block.floats || paragraph->mark || paragraph->lines.size() > 1) continue;
            const Line& line = paragraph->lines.front();
            if (line.kind != Line::level || line.segments.size() > 1) continue;
            const std::size_t end = paragraph->rightToLeft ? cell.column : cell.column + cell.columnSpan;
            columns[end].push_back({asRead(line, paragraph->rightToLeft), paragraph});
        }
    }
    for (std::vector<Entry>& entries : columns) {
        if (entries.size() < 2) continue;
        const auto endOf = [](const Entry& entry) { return entry.line.right; };
        const auto startOf = [](const Entry& entry) { return entry.line.left; };
        std::ranges::sort(entries, {}, endOf);
        const double usual = endOf(entries[entries.size() / 2]);
        const auto aligned = std::ranges::partition(
            entries, [&](const Entry& entry) { return !isWithin(threshold::samePlace, endOf(entry), usual); });
        const auto [first, last] = std::ranges::minmax_element(aligned, {}, startOf);
        if (2 * aligned.size() <= entries.size() || isWithin(threshold::samePlace, startOf(*first), startOf(*last)))
            continue;
        for (const Entry& entry : aligned) entry.paragraph->alignment = Alignment::end;
    }
}

}  // namespace folioport::docxrenderer
