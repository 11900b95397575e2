#pragma once

#include <limits>
#include <optional>
#include <vector>

#include "components/pdfreader/objects/PdfObject.h"

namespace folioport::pdfreader {

/// A pair of numbers in a "Domain", "Range", "Encode" or "Decode". In the last two, `high` may be the lower.
struct Interval {
    double low = 0;
    double high = 1;

    static constexpr Interval unbounded() {
        return {std::numeric_limits<double>::lowest(), std::numeric_limits<double>::max()};
    }

    double length() const { return high - low; }
    /// What is no number counts as 0.
    double clamp(double value) const {
        if (value != value) value = 0;
        return value < low ? low : value > high ? high : value;
    }
    /// 0 gives `low`, 1 gives `high`.
    double at(double fraction) const { return low + fraction * length(); }
    /// The reverse of at(); 0 in an interval without a length.
    double fractionOf(double value) const { return high == low ? 0 : (value - low) / length(); }

    bool operator==(const Interval&) const = default;
};

/// The pairs of an array of numbers; an odd last one is left out.
std::optional<std::vector<Interval>> readIntervals(const PdfObject& array);
/// The defaults stand for all but an array of as many pairs.
std::optional<std::vector<Interval>> readIntervals(const PdfObject& array, std::vector<Interval> defaults);

}  // namespace folioport::pdfreader
