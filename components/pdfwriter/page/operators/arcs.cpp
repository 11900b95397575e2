#include "components/pdfwriter/page/operators/arcs.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace folioport::pdfwriter {

namespace {

/// The distance of a control point from its end of a quarter circle, as a share of the radius.
constexpr double quarterHandle = 0.552;
constexpr double quadrantDegrees = 90;

/// The angle at which a unit circle has the point that, stretched, lies on the ray; it grows with `degrees`.
double ellipseParameter(const PdfEllipse& ellipse, double degrees) {
    const double ray = degrees * std::numbers::pi / 180;
    if (ellipse.radiusX == 0 || ellipse.radiusY == 0) return ray;
    const double parameter =
        std::atan2(std::sin(ray) / std::abs(ellipse.radiusY), std::cos(ray) / std::abs(ellipse.radiusX));
    return ray + std::remainder(parameter - ray, 2 * std::numbers::pi);
}

/// The point at a parameter, moved along the tangent by `handle`.
PdfPoint ellipsePoint(const PdfEllipse& ellipse, double parameter, double handle = 0) {
    const double cosine = std::cos(parameter);
    const double sine = std::sin(parameter);
    return {ellipse.centre.x + ellipse.radiusX * (cosine - handle * sine),
            ellipse.centre.y + ellipse.radiusY * (sine + handle * cosine)};
}

std::array<PdfPoint, 3> ellipseCurve(const PdfEllipse& ellipse, double from, double to, double handle) {
    return {ellipsePoint(ellipse, from, handle), ellipsePoint(ellipse, to, -handle), ellipsePoint(ellipse, to)};
}

}  // namespace

PathCurves PdfEllipse::outline() const {
    constexpr double quarter = std::numbers::pi / 2;
    PathCurves path{{centre.x - radiusX, centre.y}};
    for (const int from : {2, 1, 0, -1}) {
        path.curves.push_back(ellipseCurve(*this, from * quarter, (from - 1) * quarter, -quarterHandle));
    }
    return path;
}

PathCurves PdfEllipse::arc(double from, double sweep) const {
    from = std::fmod(from, 360);
    const double to = from + sweep;
    PathCurves path{ellipsePoint(*this, ellipseParameter(*this, from))};
    while (from != to) {
        const double next = sweep > 0 ? std::min(to, (std::floor(from / quadrantDegrees) + 1) * quadrantDegrees)
                                      : std::max(to, (std::ceil(from / quadrantDegrees) - 1) * quadrantDegrees);
        const double first = ellipseParameter(*this, from);
        const double last = ellipseParameter(*this, next);
        path.curves.push_back(ellipseCurve(*this, first, last, 4 * std::tan((last - first) / 4) / 3));
        from = next;
    }
    return path;
}

}  // namespace folioport::pdfwriter
