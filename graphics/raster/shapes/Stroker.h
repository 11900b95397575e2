#pragma once

#include <optional>

#include "graphics/raster/PixelBox.h"
#include "graphics/raster/Span.h"
#include "graphics/raster/shapes/StrokeOutliner.h"

namespace folioport::graphics {

/// Turns a path into the shape of its stroke, in pixels. What it answers holds until the next call.
class Stroker {
public:
    /// What the stroke follows. The path must have passed boundsInPixels().
    struct Course {
        const Path& path;
        const Matrix& toPixels;
        const LineStyle& style;
        double tolerance;
        Box view;  // dashes that can't reach it are left out
    };

    const Path& outline(const Course& course, bool antialias);
    /// The pixels of a line that is one pixel thin, near the view.
    const std::vector<Span>& hairline(const Course& course);
    /// That were made for the last stroke, also in vain.
    std::size_t dashCount() const { return dashes_.figures().size(); }

private:
    void flatten(const Course& course, double tolerance);
    void snapToPixels(PenShape& pen, bool antialias);
    const Polylines& dashed(const Course& course, double radius, double reach);
    void addHairline(Point from, Point to, const Box& view);

    Polylines lines_;
    Polylines dashes_;
    StrokeOutliner outliner_;
    std::vector<Span> spans_;
};

}  // namespace folioport::graphics
