#pragma once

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
};

}  // namespace folioport::graphics
