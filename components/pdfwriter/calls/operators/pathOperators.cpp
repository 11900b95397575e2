/*
 * Writes the operators that build, clip and paint paths, and tracks the graphics mode and the
 * current point alongside. MoveTo(), AppendRectangle() and the curved figures switch to path mode,
 * which lines, single curves and ClosePath() need. Painting ends the path and returns to page
 * mode, directly or by way of clip mode. Circles, ellipses and arcs are first computed as a
 * graphics::Path, which appendCurves() then writes out.
 */
#include <cmath>

#include "components/pdfwriter/calls/operators/CheckedPage.h"
#include "graphics/drawing/Path.h"

namespace folioport::pdfwriter {

namespace {

constexpr double fullTurn = 360;
/// The distance of a control point from its end of a quarter circle, as a share of the radius.
constexpr double quarterHandle = 0.552;

/// Clockwise from its left end.
graphics::Path ellipsePath(Point centre, double radiusX, double radiusY) {
    // The curves are worked out on a circle of radius 1 around the origin; this matrix stretches
    // it to both radii and moves it to the centre.
    const Matrix stretch{radiusX, 0, 0, radiusY, centre.x, centre.y};
    graphics::Path path;
    Point from{-1, 0};
    path.moveTo(stretch(from));
    for (const Point to : {Point{0, 1}, {1, 0}, {0, -1}, {-1, 0}}) {
        // Neighbouring ends are at right angles, so adding a share of one to the other gives a
        // handle along the tangent. The first quarter, from (-1, 0) to (0, 1), gets the handles
        // (-1, 0.552) and (-0.552, 1).
        path.curveTo(stretch(from + to * quarterHandle), stretch(to + from * quarterHandle), stretch(to));
        from = to;
    }
    return path;
}

/// As y grows upwards here, angles go counter-clockwise from the right.
graphics::Path arcPath(Point centre, double radiusX, double radiusY, double from, double sweep) {
    graphics::Path path;
    path.arcTo({centre.x - radiusX, centre.y - radiusY, 2 * radiusX, 2 * radiusY}, from, sweep);
    return path;
}

/// From one angle to another in the given direction, counter-clockwise being positive. Angles that differ by whole
/// turns give one turn.
double sweepBetween(double from, double to, bool clockwise) {
    // Without this, equal angles would leave a remainder of 0 and be raised to a whole turn below.
    if (from == to) return 0;
    double sweep = std::fmod(clockwise ? from - to : to - from, fullTurn);
    // Counter-clockwise from 350 to 10, the remainder is -340 and the sweep 20; clockwise it is
    // 340, returned as -340. From 0 to 360 the remainder is 0, which becomes 360.
    if (sweep <= 0) sweep += fullTurn;
    return clockwise ? -sweep : sweep;
}

}  // namespace

void CheckedPage::MoveTo(Point point) {
    // A number that can't be written is refused here, before directContent() is called.
    for (const double number : {point.x, point.y}) requireWritable(number);
    if (progress_.mode != GraphicsMode::path) page_.directContent();
    content_.write({point.x, point.y}, "m");
    beginSubpath(point);
}

void CheckedPage::LineTo(Point point) { continuePath({point.x, point.y}, "l", point); }

void CheckedPage::CurveTo(Point first, Point second, Point end) {
    continuePath({first.x, first.y, second.x, second.y, end.x, end.y}, "c", end);
}

void CheckedPage::CurveTo2(Point second, Point end) { continuePath({second.x, second.y, end.x, end.y}, "v", end); }

void CheckedPage::CurveTo3(Point first, Point end) { continuePath({first.x, first.y, end.x, end.y}, "y", end); }

// The position returns to the stored start of the subpath and the mode stays path, so more
// segments may follow.
void CheckedPage::ClosePath() { continuePath({}, "h", progress_.subpathStart); }

void CheckedPage::AppendRectangle(Point corner, double width, double height) {
    requireMode({GraphicsMode::page, GraphicsMode::path});
    content_.write({corner.x, corner.y, width, height}, "re");
    beginSubpath(corner);
}

void CheckedPage::AppendEllipse(Point centre, double radiusX, double radiusY) {
    appendCurves(ellipsePath(centre, radiusX, radiusY), "m");
}

void CheckedPage::AppendArc(Point centre, double radius, double from, double to) {
    require(to > from && to - from < fullTurn, CPdfError::outOfRange);
    // Turns clock angles into counter-clockwise ones: from 0 to 90 starts at 90, the top, and
    // sweeps -90 to the right-hand side.
    appendCurves(arcPath(centre, radius, radius, fullTurn / 4 - from, from - to), "m");
}

void CheckedPage::AppendEllipseArc(Point centre, double radiusX, double radiusY, double from, double to,
                                   bool clockwise) {
    for (const double angle : {from, to}) requireWritable(angle);
    appendCurves(arcPath(centre, radiusX, radiusY, from, sweepBetween(from, to, clockwise)),
                 progress_.mode == GraphicsMode::path ? "l" : "m");
}

void CheckedPage::beginSubpath(Point start) {
    progress_.mode = GraphicsMode::path;
    progress_.position = progress_.subpathStart = start;
}

void CheckedPage::continuePath(std::initializer_list<double> operands, std::string_view operatorName, Point end) {
    requireMode({GraphicsMode::path});
    // If this throws, the position still is that of the last segment written.
    content_.write(operands, operatorName);
    progress_.position = end;
}

void CheckedPage::appendCurves(const graphics::Path& curves, std::string_view startOperator) {
    requireMode({GraphicsMode::page, GraphicsMode::path});
    const std::span<const Point> points = curves.points();
    content_.allOrNothing([&] {
        content_.write({points[0].x, points[0].y}, startOperator);
        // After the start point, each curve takes three points: two handles and its end. The four
        // curves of an ellipse make 13 points. Any other grouping would run past the end.
        for (auto point = points.begin() + 1; point != points.end(); point += 3) {
            content_.write({point[0].x, point[0].y, point[1].x, point[1].y, point[2].x, point[2].y}, "c");
        }
    });
    beginSubpath(points.back());
}

void CheckedPage::paint(std::string_view operatorName) {
    // Clip mode is accepted because a clipping operator takes effect with the painting operator
    // after it; EndPath() clips without painting.
    requireMode({GraphicsMode::path, GraphicsMode::clip});
    content_.write(operatorName);
    progress_.mode = GraphicsMode::page;
}

void CheckedPage::clip(std::string_view operatorName) {
    requireMode({GraphicsMode::path});
    content_.write(operatorName);
    progress_.mode = GraphicsMode::clip;
}

}  // namespace folioport::pdfwriter
