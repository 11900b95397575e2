/*
 * Turns point lists, boxes and arc rays into paths. The closed shapes are built from the open
 * ones, and every curve but the Bézier goes through arcTo with a start angle and a sweep in
 * degrees.
 */
#include "graphics/metafiles/records/shapes.h"

namespace folioport::graphics::metafiles {
namespace {

Box upright(const Box& box) { return Box::between({box.x, box.y}, {box.right(), box.bottom()}); }

Path closed(Path path) {
    path.close();
    return path;
}

double degreesOf(Point ray) { return std::atan2(ray.y, ray.x) / radiansPerDegree; }

}  // namespace

Path polylinePath(std::span<const Point> points) {
    Path path;
    for (const Point point : points) path.lineTo(point);
    return path;
}

Path polygonPath(std::span<const Point> points) { return closed(polylinePath(points)); }

Path bezierPath(std::span<const Point> points) {
    Path path;
    if (!points.empty()) path.moveTo(points.front());
    // Points that don't fill a curve are left out: of six, the curve ends at index 3 and the last
    // two are dropped.
    for (std::size_t end = 3; end < points.size(); end += 3)
        path.curveTo(points[end - 2], points[end - 1], points[end]);
    return path;
}

Path ellipsePath(const Box& box) {
    Path path;
    path.arcTo(upright(box), 0, 360);
    return path;
}

Path roundRectanglePath(const Box& box, Point corner) {
    const Box outer = upright(box);
    // The corner is a whole ellipse, not a radius, so it may be as large as the box but no larger.
    const double width = std::min(std::abs(corner.x), outer.width), height = std::min(std::abs(corner.y), outer.height);
    const double right = outer.right() - width, bottom = outer.bottom() - height;
    Path path;
    path.arcTo({right, bottom, width, height}, 0, 90);
    path.arcTo({outer.x, bottom, width, height}, 90, 90);
    path.arcTo({outer.x, outer.y, width, height}, 180, 90);
    path.arcTo({right, outer.y, width, height}, 270, 90);
    return closed(std::move(path));
}

Path Arc::after(Path path) const {
    const double from = degreesOf(start - box.centre());
    // From 170° to -170° the difference of -340 becomes 20. Clockwise keeps it, the other
    // direction takes -340. Equal rays give 0, which becomes a full turn.
    double sweep = std::remainder(degreesOf(end - box.centre()) - from, 360);
    if (clockwise ? sweep <= 0 : sweep >= 0) sweep += clockwise ? 360 : -360;
    path.arcTo(upright(box), from, sweep);
    return path;
}

Path Arc::chord() const { return closed(open()); }

Path Arc::pie() const {
    Path path = open();
    path.lineTo(box.centre());
    return closed(std::move(path));
}

}  // namespace folioport::graphics::metafiles
