#pragma once

#include <span>

#include "graphics/drawing/Path.h"

namespace folioport::graphics::metafiles {

Path polylinePath(std::span<const Point> points);
Path polygonPath(std::span<const Point> points);
/// A start, and three points for each curve.
Path bezierPath(std::span<const Point> points);

Path ellipsePath(const Box& box);
/// `corner` is the size of the ellipse that rounds the corners.
Path roundRectanglePath(const Box& box, Point corner);

/// A part of the ellipse in the box, between the rays from its centre through two points; all of it when they are one.
struct Arc {
    Box box;
    Point start;
    Point end;
    bool clockwise = false;

    /// With a line to the arc's start, when the path has begun.
    Path after(Path path) const;
    Path open() const { return after({}); }
    Path chord() const;
    Path pie() const;
};

}  // namespace folioport::graphics::metafiles
