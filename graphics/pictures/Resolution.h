#pragma once

#include <algorithm>

namespace folioport::graphics {

inline constexpr double centimetresPerInch = 2.54;
/// Of a picture that tells no resolution, and of a page that is painted for a file.
inline constexpr double usualDpi = 96;

/// Dots per inch; 0 where it isn't known.
struct Resolution {
    double x = 0;
    double y = 0;

    static Resolution perCentimetre(double x, double y) { return {x * centimetresPerInch, y * centimetresPerInch}; }

    bool isKnown() const { return x > 0 && y > 0; }
    /// With which a picture is shown: the usual one where a file tells none or nonsense.
    Resolution shown() const {
        constexpr double least = 30, most = 2400;
        return std::min(x, y) < least || std::max(x, y) > most ? Resolution{usualDpi, usualDpi} : *this;
    }
};

}  // namespace folioport::graphics
