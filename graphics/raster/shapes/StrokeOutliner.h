#pragma once

#include "graphics/drawing/Path.h"
#include "graphics/raster/shapes/LineStyle.h"
#include "graphics/raster/shapes/Polylines.h"

namespace folioport::graphics {

/// The ellipse, in pixels, that is drawn along a stroke.
struct PenShape {
    Matrix matrix;      // from the circle of radius 1; it doesn't mirror, and has an inverse
    double radius = 0;  // the larger one

    static PenShape of(const LineStyle& style, const Matrix& toPixels);
    /// How far from its middle the stroke may come, with miters and caps.
    double reach(const LineStyle& style) const;
};

/// Makes the outline of a stroke: along one side, around the cap and back along the other. All outlines turn clockwise,
/// to be filled by the non-zero rule. Directions and lengths are those of the space where the pen is a circle of
/// radius 1.
class StrokeOutliner {
public:
    /// The outline holds until the next call.
    const Path& outline(const Polylines& lines, const LineStyle& style, const PenShape& pen, double tolerance);

private:
    struct Segment {
        Polylines::Vertex start;
        Point direction;
        double length;
    };

    void addFigure(std::span<const Polylines::Vertex> vertices, bool closed);
    void turnBack();
    void addClosedSide();
    void addOpenSide();
    void addJoin(const Segment& before, const Segment& after);
    void addCap(Point end, Point direction);
    void addArc(Point centre, Point from, double angle);
    void add(Point centre, Point offset);

    const LineStyle* style_ = nullptr;
    Matrix pen_, fromPixels_;
    double tolerance_ = 0;
    double arcStep_ = 0;  // the largest angle of a chord
    std::vector<Segment> segments_;
    Polylines::Vertex end_;  // of the last segment
    bool newFigure_ = true;
    Path outline_;
};

}  // namespace folioport::graphics
