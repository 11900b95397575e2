#pragma once

namespace folioport::graphics {

inline constexpr double centimetersPerInch = 2.54;

/// Dots per inch; 0 where it isn't known.
struct Resolution {
    double x = 0;
    double y = 0;

    static Resolution perCentimeter(double x, double y) { return {x * centimetersPerInch, y * centimetersPerInch}; }

    bool isKnown() const { return x > 0 && y > 0; }
};

}  // namespace folioport::graphics
