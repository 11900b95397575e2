#pragma once

#include <span>
#include <vector>

#include "graphics/drawing/Path.h"
#include "graphics/raster/PixelBox.h"

namespace folioport::graphics {

/// A straight piece of a shape's border, from its upper end to its lower one.
struct SEdge {
    double top, bottom;
    double xTop, xBottom;
    double slope;            // of x over y
    std::int32_t direction;  // 1 when the path runs down, -1 when up

    /// Above and below the edge its ends hold.
    double xAt(double y) const { return y >= bottom ? xBottom : xTop + std::max(y - top, 0.0) * slope; }
};

/// The border of a filled path, as far as it matters within a box. What lies beside the box is pressed onto a line one
/// pixel outside of it, so every number is small.
class SEdgeList {
public:
    /// Closes all figures. The path must have passed boundsInPixels().
    void build(const Path& path, const Matrix& toPixels, double tolerance, const PixelBox& box);
    /// Sorted by their tops.
    std::span<const SEdge> edges() const { return edges_; }

    void moveTo(Point point);
    void lineTo(Point point, bool withinCurve = false);
    void close() { lineTo(figureStart_); }

private:
    void addCut(Point upper, Point lower, std::int32_t direction);
    void add(Point upper, Point lower, std::int32_t direction);

    std::vector<SEdge> edges_;
    Point low_, high_;  // the corners of the box with its margin
    Point figureStart_, current_;
};

}  // namespace folioport::graphics
