#pragma once

namespace folioport::graphics {

/// Dots per inch; 0 where it isn't known.
struct Resolution {
    double x = 0;
    double y = 0;

    bool isKnown() const { return x > 0 && y > 0; }
};

}  // namespace folioport::graphics
