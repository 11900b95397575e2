/*
 * Adds arcs and quadratic curves to a path as cubic ones. Both start at the path's current point,
 * or at the zero point when there is none.
 */
#include "components/xps/geometry/segments.h"

namespace folioport::xps {

void addArc(Path& path, const Arc& arc) {
    const Point start = path.currentPoint().value_or(Point());
    if (start == arc.end) return;
    // The sign of a radius does not matter. A radius of 0 leaves no inverse, and the arc becomes a
    // straight line.
    Matrix ellipse = Matrix::scaling(std::abs(arc.radii.x), std::abs(arc.radii.y))
                         .then(Matrix::rotation(arc.rotation * graphics::radiansPerDegree));
    const auto toCircle = ellipse.inverse();
    if (!toCircle) return path.lineTo(arc.end);

    // Where the ellipse is a circle of radius 1, the chord's length tells the sweep, and its direction the start.
    const Point chord = (*toCircle)(arc.end - start);
    const double halfChord = std::hypot(chord.x, chord.y) / 2;
    // Radii too small to span the chord grow evenly until they just do, which makes the arc a half
    // ellipse.
    if (halfChord > 1) ellipse = Matrix::scaling(halfChord, halfChord).then(ellipse);
    const double smallSweep = 2 * std::asin(std::min(halfChord, 1.0)) / graphics::radiansPerDegree;
    const double sweep = (arc.isClockwise ? 1 : -1) * (arc.isLarge ? 360 - smallSweep : smallSweep);
    // The arc's middle lies at a right angle to the chord. From (0,0) clockwise to (10,0) with
    // radii of 5, the chord is (2,0), the sweep 180 and the middle -90, so the arc runs from -180
    // to 0 around (5,0).
    const double middleAngle = std::atan2(chord.y, chord.x) / graphics::radiansPerDegree - std::copysign(90, sweep);

    Path onCircle;
    onCircle.arcTo({-1, -1, 2, 2}, middleAngle - sweep / 2, sweep);
    if (onCircle.points().size() == 1) return path.lineTo(arc.end);
    const Point centre = start - ellipse(onCircle.points().front());
    const Matrix toPath = ellipse.then(Matrix::translation(centre.x, centre.y));
    onCircle.forEachStep([&](Path::Step step, std::span<const Point> points) {
        if (step == Path::Step::curve) path.curveTo(toPath(points[0]), toPath(points[1]), toPath(points[2]));
    });
    // Rounding may miss the end slightly, and the next segment starts from this point.
    path.movablePoints().back() = arc.end;
}

void addQuadratic(Path& path, Point control, Point end) {
    // A cubic curve is the same as a quadratic one when its controls lie two thirds of the way to
    // the single control: (0,0), (3,3), (6,0) gives controls (2,2) and (4,2).
    constexpr double pull = 2.0 / 3;
    const Point start = path.currentPoint().value_or(Point());
    path.curveTo(start + (control - start) * pull, end + (control - end) * pull, end);
}

}  // namespace folioport::xps
