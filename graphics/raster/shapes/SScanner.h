#pragma once

#include <span>
#include <stop_token>
#include <vector>

#include "graphics/drawing/Workload.h"
#include "graphics/raster/shapes/CoverageRow.h"
#include "graphics/raster/shapes/SEdgeList.h"

namespace folioport::graphics {

/// Tells row by row which pixels a shape covers.
///
/// For anti-aliasing a row is cut into bands where edges begin, end or cross. Within a band the edges keep their order,
/// so the fill rule tells which of them are the shape's true border, and only those count. So areas are exact, and
/// pieces that overlap or abut neither darken an edge nor leave a seam.
class SScanner {
public:
    /// Begins with another shape. The path must have passed boundsInPixels(); the box isn't empty and lies in a bitmap.
    void start(const Path& path, const Matrix& toPixels, double tolerance, FillRule rule, const PixelBox& box,
               bool antialias);
    void setStopToken(std::stop_token stop) { stop_ = std::move(stop); }
    void setWorkload(const Workload& work) { work_ = work; }
    const std::stop_token& stopToken() const { return stop_; }
    bool isStopped() const { return stop_.stop_requested(); }
    /// Goes on to the next row that has edges; false when there is none, and after a stop request.
    bool nextRow();
    /// Those of the row that lie in the box, from left to right.
    std::span<const Span> spans() const { return spans_; }

private:
    /// An edge, and two of its x within the band or row.
    struct Active {
        const SEdge* edge;
        double from, to;
    };

    bool isInside(std::int32_t winding) const { return (winding & windingMask_) != 0; }
    void coverRow();
    double activateAt(double y);
    bool placeInBand(double top, double bottom);
    void sortActive();
    void addBorders(double height);
    void touchRow();

    std::stop_token stop_;
    Workload work_;
    SEdgeList edgeList_;
    std::span<const SEdge> waiting_;
    std::vector<Active> active_;
    PixelBox box_;
    std::int32_t windingMask_ = 0;
    bool antialias_ = true;
    std::int32_t row_ = 0;
    CoverageRow coverage_;
    std::vector<Span> spans_;
};

}  // namespace folioport::graphics
