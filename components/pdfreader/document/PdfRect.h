#pragma once

#include <algorithm>
#include <array>

namespace folioport::pdfreader {

/// A box in points. In one that was read from a file the first corner is the lower left.
struct PdfRect {
    double x1 = 0;
    double y1 = 0;
    double x2 = 0;
    double y2 = 0;

    /// From any two opposite corners.
    static PdfRect between(const std::array<double, 4>& corners) {
        const auto [xa, ya, xb, yb] = corners;
        return {std::min(xa, xb), std::min(ya, yb), std::max(xa, xb), std::max(ya, yb)};
    }

    double width() const { return x2 - x1; }
    double height() const { return y2 - y1; }
    bool hasArea() const { return x1 < x2 && y1 < y2; }
    void intersectWith(const PdfRect& other) {
        for (double* x : {&x1, &x2}) *x = std::clamp(*x, other.x1, other.x2);
        for (double* y : {&y1, &y2}) *y = std::clamp(*y, other.y1, other.y2);
    }

    bool operator==(const PdfRect&) const = default;
};

}  // namespace folioport::pdfreader
