/*
 * Reads a width array into ranges of CIDs and finds the values of a single CID among them. With
 * one value each, [5 [500 600] 10 12 700] gives 500 for 5, 600 for 6 and 700 for 10 to 12.
 */
#include "components/pdfwriter/fonts/exported/MetricRanges.h"

#include <algorithm>
#include <span>

namespace folioport::pdfwriter {

double numberIn(const CPdfObject& object) {
    if (const auto* integer = object.as<std::int64_t>()) return *integer;
    return object.as<double>() ? *object.as<double>() : 0;
}

MetricRanges::MetricRanges(const CPdfArray& array, std::size_t valuesOfEach) {
    using Rest = std::span<const CPdfObject>;
    const auto add = [&](std::int64_t first, std::int64_t last, Rest numbers) {
        Range range{first};
        std::ranges::transform(numbers.first(valuesOfEach), range.values.begin(), numberIn);
        // A reversed range is dropped, and of two with the same end the first stays.
        if (first <= last) rangesByLast_.try_emplace(last, range);
    };
    const auto cidIn = [](const CPdfObject& object) {
        return static_cast<std::int64_t>(std::clamp<double>(numberIn(object), INT32_MIN, INT32_MAX));
    };
    for (Rest rest = array; rest.size() >= 2;) {
        std::int64_t first = cidIn(rest[0]);
        if (const auto* list = rest[1].as<CPdfArray>()) {
            for (Rest each = *list; each.size() >= valuesOfEach; each = each.subspan(valuesOfEach), ++first) {
                add(first, first, each);
            }
            rest = rest.subspan(2);
        } else {
            // An incomplete group at the end is ignored.
            if (rest.size() < 2 + valuesOfEach) return;
            add(first, cidIn(rest[1]), rest.subspan(2));
            rest = rest.subspan(2 + valuesOfEach);
        }
    }
}

const MetricRanges::Values* MetricRanges::find(std::int64_t cid) const {
    // The keys are the ranges' ends, so this is the first range that ends at or after the CID. It
    // may still start beyond it: with 1–3 and 10–20, 5 finds the second and gets null.
    const auto range = rangesByLast_.lower_bound(cid);
    return range != rangesByLast_.end() && range->second.first <= cid ? &range->second.values : nullptr;
}

}  // namespace folioport::pdfwriter
