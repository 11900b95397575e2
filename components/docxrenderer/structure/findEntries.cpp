#include "components/docxrenderer/structure/findEntries.h"

#include <algorithm>

#include "components/docxrenderer/structure/direction.h"
#include "components/docxrenderer/text/lineText.h"
#include "components/docxrenderer/thresholds.h"

namespace folioport::docxrenderer {

namespace {

using Entries = std::vector<const Line*>;

bool isShort(const Line& line) {
    return line.segments.size() == 1 && line.width() < threshold::proseLineEm * line.size;
}

/// Whether `next` goes on with the run: in the same size, at the same place and, from the third line on, the same step.
bool isEven(const Entries& run, const Line& next) {
    const Line &first = *run.front(), &last = *run.back();
    const double noise = threshold::sizeShare * first.size, step = next.baseLine - last.baseLine;
    if (!isWithin(noise, next.size, first.size) || !isWithin(threshold::samePlace, next.left, first.left)) return false;
    return run.size() == 1 ? step <= threshold::widestPitchEm * first.size
                           : isWithin(noise, step, last.baseLine - (*(run.end() - 2))->baseLine);
}

/// None goes on with a sentence, and at least half would have had room for the next one's first word.
bool isList(const Entries& run, Extent reach) {
    if (run.size() < threshold::fewestEntries) return false;
    const auto goesOn = [](const Line* line) { return beginsInsideSentence(line->segments.front().runs.front().text); };
    if (std::ranges::any_of(run, goesOn)) return false;
    std::size_t withRoom = 0;
    for (std::size_t i = 1; i < run.size(); ++i) withRoom += hadRoomFor(*run[i], *run[i - 1], reach);
    return 2 * withRoom >= run.size() - 1;
}

}  // namespace

std::vector<bool> findEntries(std::span<const Line> lines, const std::vector<const Line*>& below,
                              const std::vector<std::optional<ListMark>>& marks, Extent reach) {
    std::vector<bool> isEntry(lines.size()), isSeen(lines.size());
    const auto numberOf = [&](const Line* line) { return static_cast<std::size_t>(line - lines.data()); };
    const auto mayStandIn = [&](const Line* line) {
        return line && !isSeen[numberOf(line)] && !marks[numberOf(line)] && isShort(*line);
    };
    for (const Line& first : lines) {
        if (!mayStandIn(&first)) continue;
        Entries run;
        for (const Line* next = &first; mayStandIn(next) && (run.empty() || isEven(run, *next));
             next = below[numberOf(next)]) {
            isSeen[numberOf(next)] = true;
            run.push_back(next);
        }
        if (!isList(run, reach)) continue;
        // A single word may be the rest of the entry above it.
        for (std::size_t i = 0; i < run.size(); ++i)
            isEntry[numberOf(run[i])] = i == 0 || run[i]->words.size() > 1 || run[i - 1]->words.size() == 1;
    }
    return isEntry;
}

}  // namespace folioport::docxrenderer
