#pragma once

#include <array>
#include <cstdint>
#include <map>

#include "components/pdfwriter/file/CPdfObject.h"

namespace folioport::pdfwriter {

/// What an array like "W" or "W2" says of each CID: it lists "first [values …]" and "first last values".
class MetricRanges {
public:
    /// The width; or the vertical advance, and the origin's x and y.
    using Values = std::array<double, 3>;

    MetricRanges() = default;
    MetricRanges(const CPdfArray& array, std::size_t valuesOfEach);

    /// Null for one that isn't listed.
    const Values* find(std::int64_t cid) const;

private:
    struct Range {
        std::int64_t first;
        Values values;
    };

    std::map<std::int64_t, Range> rangesByLast_;
};

/// 0 for an object of another kind.
double numberIn(const CPdfObject& object);

}  // namespace folioport::pdfwriter
