/*
 * Extends paths by arcs and parabolas, both expressed as cubic curves, and turns shares of a box
 * into whole numbers of figureSpace. A curve starts where the path ends, so the order of calls
 * shapes the outline.
 */
#include "document/model/drawings/ShapeGeometry.h"

namespace folioport::document {

void continueArc(graphics::Path& path, graphics::Point radii, double startAngle, double sweepAngle) {
    using graphics::Point;
    constexpr double quarterTurn = 90, fullTurn = 360;
    if (!(radii.x > 0 && radii.y > 0) || !std::isfinite(startAngle + sweepAngle)) return;
    // Where a ray meets the ellipse, as an angle of the circle that was stretched to it.
    const auto onCircle = [&](double degrees) {
        const double ray = degrees * graphics::radiansPerDegree;
        // With radii 2 and 1, a ray at 45 degrees gives atan2(2, 1), about 63 degrees on the
        // circle.
        return std::atan2(radii.x * std::sin(ray), radii.y * std::cos(ray));
    };
    const auto place = [&](double angle) { return Point{radii.x * std::cos(angle), radii.y * std::sin(angle)}; };
    const auto tangent = [&](double angle) { return place(angle + std::numbers::pi / 2); };

    sweepAngle = std::clamp(sweepAngle, -fullTurn, fullTurn);
    // 200 degrees make three pieces; a sweep of 0 makes none and leaves the path as it is.
    const int pieces = static_cast<int>(std::ceil(std::abs(sweepAngle) / quarterTurn));
    double from = onCircle(startAngle);
    // The end of the path fixes the centre; a path without a current point counts as ending at (0,
    // 0).
    const Point centre = path.currentPoint().value_or(Point()) - place(from);
    for (int piece = 1; piece <= pieces; ++piece) {
        const double to = onCircle(startAngle + sweepAngle * piece / pieces);
        // atan2 jumps from π to -π, which the remainder undoes. For a quarter of the circle the
        // reach is about 0.552.
        const double reach = 4.0 / 3 * std::tan(std::remainder(to - from, 2 * std::numbers::pi) / 4);
        path.curveTo(centre + place(from) + tangent(from) * reach, centre + place(to) - tangent(to) * reach,
                     centre + place(to));
        from = to;
    }
}

void continueParabola(graphics::Path& path, graphics::Point control, graphics::Point end) {
    // A cubic curve follows the same course if its control points lie two thirds of the way from
    // either end to the single one.
    const graphics::Point start = path.currentPoint().value_or(control);
    path.curveTo(start + (control - start) * (2.0 / 3), end + (control - end) * (2.0 / 3), end);
}

std::int32_t inFigureSpace(double share) {
    // 10,000 × 21,600 is 216,000,000, so the result fits in 32 bits.
    constexpr double farthest = 10'000;
    return std::isnan(share)
               ? 0
               : static_cast<std::int32_t>(std::lround(std::clamp(share, -farthest, farthest) * figureSpace));
}

}  // namespace folioport::document
