/*
 * Sorts entries by number without duplicates, and finds a number by a direct guess before a binary
 * search.
 */
#include "components/pdfreader/file/table/XrefEntry.h"

#include <algorithm>

namespace folioport::pdfreader {

void keepFirstEntries(std::vector<XrefEntry>& entries) {
    if (!std::ranges::is_sorted(entries, {}, &XrefEntry::number)) {
        std::ranges::stable_sort(entries, {}, &XrefEntry::number);
    }
    // The sort was stable, so the first of equal neighbours is the one that came first.
    entries.erase(std::ranges::unique(entries, {}, &XrefEntry::number).begin(), entries.end());
}

const XrefEntry* findEntry(const std::vector<XrefEntry>& entries, std::int32_t number) {
    if (entries.empty()) return nullptr;
    // In entries 5, 6, 7 the number 6 has place 1. A number below 5 wraps to a huge place and
    // fails the check.
    const std::size_t placeWithoutGaps = std::int64_t{number} - entries.front().number;
    if (placeWithoutGaps < entries.size() && entries[placeWithoutGaps].number == number) {
        return &entries[placeWithoutGaps];
    }
    const auto found = std::ranges::lower_bound(entries, number, {}, &XrefEntry::number);
    return found != entries.end() && found->number == number ? &*found : nullptr;
}

}  // namespace folioport::pdfreader
