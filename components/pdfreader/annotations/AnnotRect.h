#pragma once

#include <algorithm>
#include <array>

namespace folioport::pdfreader {

/// Where an annotation lies, in the page's default user space.
struct AnnotRect {
    double xMin = 0;
    double yMin = 0;
    double xMax = 0;
    double yMax = 0;

    /// From any two opposite corners.
    static AnnotRect between(const std::array<double, 4>& corners) {
        const auto [x1, y1, x2, y2] = corners;
        return {std::min(x1, x2), std::min(y1, y2), std::max(x1, x2), std::max(y1, y2)};
    }

    double width() const { return xMax - xMin; }
    double height() const { return yMax - yMin; }
    bool operator==(const AnnotRect&) const = default;
};

}  // namespace folioport::pdfreader
