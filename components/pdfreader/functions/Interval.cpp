/*
 * Reads pairs of numbers from PDF arrays, either strictly or with defaults to fall back on.
 */
#include "components/pdfreader/functions/Interval.h"

namespace folioport::pdfreader {

std::optional<std::vector<Interval>> readIntervals(const PdfObject& array) {
    if (!array.isArray()) return std::nullopt;
    std::vector<Interval> intervals;
    for (std::size_t i = 0; i + 1 < array.arrayLength(); i += 2) {
        const PdfObject &low = array.arrayElement(i), &high = array.arrayElement(i + 1);
        if (!low.isNumber() || !high.isNumber()) return std::nullopt;
        intervals.push_back({low.asNumber(), high.asNumber()});
    }
    return intervals;
}

std::optional<std::vector<Interval>> readIntervals(const PdfObject& array, std::vector<Interval> defaults) {
    // The defaults cover a wrong type or length only: an array of the right length that holds
    // something other than a number still gives an empty result.
    return array.isArray() && array.arrayLength() == 2 * defaults.size() ? readIntervals(array) : std::move(defaults);
}

}  // namespace folioport::pdfreader
