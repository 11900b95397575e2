/*
 * Reads the width lists of a composite font's descendant and answers its measures by CID. Each
 * list becomes a RangeMap whose values are already scaled to text space. The maps are held by
 * shared pointers from the caller's caches, so that fonts naming the same array can share one. A
 * CID that no range covers gets the default of the dictionary or, failing that, the usual one.
 */
#include "components/pdfreader/fonts/entries/CidMetrics.h"

#include "components/pdfreader/fonts/entries/FontDescriptor.h"

namespace folioport::pdfreader {
namespace {

constexpr double usualCidWidth = 1000, usualCidHeight = -1000, usualCidOriginY = 880;

// One element that is not a number spoils the whole group, so a partly filled array never gets
// out.
template <std::size_t count>
std::optional<std::array<double, count>> metricsAt(const PdfObject& array, std::size_t start) {
    std::array<double, count> metrics;
    for (std::size_t i = 0; i < count; ++i) {
        const PdfObject& number = array.arrayElement(start + i);
        if (!number.isNumber()) return std::nullopt;
        metrics[i] = number.asNumber() * textUnitsPerGlyphUnit;
    }
    return metrics;
}

bool isCid(const PdfObject& object) { return object.isWholeNumber() && object.asInt() >= 0; }

// Entries are "first last metrics" or "first [metrics metrics …]".
template <std::size_t count>
RangeMap<std::array<double, count>> readMetricRanges(const PdfObject& list) {
    RangeMap<std::array<double, count>> ranges;
    std::size_t listed = 0;
    // With one metric each, [10 [500 600] 20 29 700] gives 0.5 to CID 10, 0.6 to CID 11 and 0.7 to
    // CIDs 20 to 29. The limit is checked between entries only, so an inner array once begun is
    // read to its end.
    for (std::size_t i = 0; i + 1 < list.arrayLength() && listed < CidMetrics::mostListed;) {
        const PdfObject &first = list.arrayElement(i), &second = list.arrayElement(i + 1);
        if (isCid(first) && isCid(second)) {
            if (const auto metrics = metricsAt<count>(list, i + 2))
                ranges.assign(first.asInt(), second.asInt(), *metrics);
            i += 2 + count;
        } else if (isCid(first) && second.isArray()) {
            std::uint32_t cid = first.asInt();
            for (std::size_t start = 0; start < second.arrayLength(); start += count, ++listed) {
                const auto metrics = metricsAt<count>(second, start);
                // A bad group counts towards the limit but uses up no CID; the next good group
                // takes it.
                if (!metrics) continue;
                ranges.assign(cid, cid, *metrics);
                ++cid;
            }
            i += 2;
        } else {
            // Neither form fits here, so move on by a single element until an entry begins again.
            ++i;
        }
    }
    return ranges;
}

template <std::size_t count>
CidMetrics::List<count> readListOnce(const PdfObject& list, ObjectCache<CidMetrics::List<count>>& cache) {
    return cache.get(list, [&] {
        return std::make_shared<const RangeMap<std::array<double, count>>>(readMetricRanges<count>(list));
    });
}

}  // namespace

// "DW2" holds the height of the origin first and the advance second, hence the order of the
// indexes.
CidMetrics::CidMetrics(const PdfObject& descendant, Lists& lists)
    : defaultWidth_(descendant.dictGet("DW").asNumber(usualCidWidth) * textUnitsPerGlyphUnit),
      defaultHeight_(descendant.dictGet("DW2").arrayElement(1).asNumber(usualCidHeight) * textUnitsPerGlyphUnit),
      defaultOriginY_(descendant.dictGet("DW2").arrayElement(0).asNumber(usualCidOriginY) * textUnitsPerGlyphUnit),
      widths_(readListOnce(descendant.dictGet("W"), lists.widths)),
      verticals_(readListOnce(descendant.dictGet("W2"), lists.verticals)) {}

double CidMetrics::width(std::uint32_t cid) const {
    const auto* range = widths_->find(cid);
    return range ? range->value[0] : defaultWidth_;
}

CidMetrics::Vertical CidMetrics::vertical(std::uint32_t cid) const {
    const auto* range = verticals_->find(cid);
    // The origin then lies above the middle of the glyph: a width of 0.5 with the usual defaults
    // gives the origin (0.25, 0.88) and the advance -1.
    if (!range) return {defaultHeight_, {width(cid) / 2, defaultOriginY_}};
    const auto [height, x, y] = range->value;
    return {height, {x, y}};
}

}  // namespace folioport::pdfreader
