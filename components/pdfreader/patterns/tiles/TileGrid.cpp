#include "components/pdfreader/patterns/tiles/TileGrid.h"

namespace folioport::pdfreader {
namespace {

constexpr double mostTexels = 4e6;
constexpr double mostTexelsAcross = 8192;
constexpr double longestPeriod = 1e9;

/// Texels across a pixel. The smaller the cell, the more an uneven line would show, and the less the texels cost.
double densityOfCell(double pixels) {
    constexpr double smallCell = 100 * 100;
    return pixels <= smallCell ? 4 : std::min(std::sqrt(mostTexels / pixels), 2.0);
}

/// At least 1; what rounding errors add doesn't count.
double wholeTexels(double length) { return length > 1 ? std::ceil(length - 1e-6) : 1; }

TileGrid::Axis axisOf(double origin, double size, double step, double wantedResolution, double density) {
    const double wanted = std::min(wantedResolution, mostTexelsAcross / size);
    step = std::min(step, longestPeriod / wanted);
    // A step below a pixel gets texels of its own, unless the cell is so much larger that its copies bury each other.
    constexpr double tinyCell = 64;
    // With the nearest number of them, the pixels of a period miss a texel, or count one twice, the least often.
    const double fitted = wholeTexels(std::max(std::round(step * wanted), density)) / step;
    const double resolution = fitted <= std::max(2 * wanted, tinyCell / size) ? fitted : wanted;
    const auto count = [&](double length, double most) {
        return static_cast<std::int32_t>(std::min(wholeTexels(length * resolution), most));
    };
    return {origin, step, resolution, count(size, 2 * mostTexelsAcross), count(step, longestPeriod)};
}

}  // namespace

TileGrid TileGrid::of(const GrTilingPattern& pattern, const graphics::Matrix& toPixels) {
    const graphics::Box& box = pattern.bbox;
    const double across = std::hypot(toPixels.a, toPixels.b), down = std::hypot(toPixels.c, toPixels.d);
    const double density = densityOfCell(box.width * across * box.height * down);
    return {axisOf(box.x, box.width, pattern.xStep, across * density, density),
            axisOf(box.y, box.height, pattern.yStep, down * density, density),
            density > 1 ? static_cast<std::int32_t>(density) : 1};
}

}  // namespace folioport::pdfreader
