#pragma once

#include <array>
#include <vector>

#include "components/pdfwriter/page/geometry.h"

namespace folioport::pdfwriter {

/// Bézier curves that follow each other, each with its two control points and its end.
struct PathCurves {
    PdfPoint end() const { return curves.empty() ? start : curves.back().back(); }

    PdfPoint start;
    std::vector<std::array<PdfPoint, 3>> curves;
};

/// An upright ellipse. With a radius of 0 it is a line.
struct PdfEllipse {
    /// Clockwise from its left end.
    PathCurves outline() const;
    /// Between the rays at two angles, in degrees counter-clockwise from the right; one curve for each quadrant that it
    /// touches. The sweep is at most 360 degrees either way.
    PathCurves arc(double from, double sweep) const;

    PdfPoint centre;
    double radiusX;
    double radiusY;
};

}  // namespace folioport::pdfwriter
