/*
 * Turns a path into edges that run downwards, sorted by their tops. Flattened lines arrive through
 * moveTo() and lineTo(); addCut() cuts them at the margin around the box, and add() rounds their
 * heights and presses what lies beside the box onto the margin. Those pieces are kept because they
 * still count in the winding of the pixels to their right.
 */
#include "graphics/raster/shapes/SEdgeList.h"

#include "graphics/raster/shapes/flatten.h"

namespace folioport::graphics {
namespace {

/// Heights are multiples of 1/256, so that no slope is endless. They are -1 or more.
double onHeightGrid(double y) {
    constexpr double steps = 256;
    // Adding 1 keeps the number from being negative, so that the cast rounds to the nearest step:
    // 2.3 becomes 845 / 256 - 1 = 2.30078125.
    return static_cast<double>(static_cast<std::int64_t>((y + 1) * steps + 0.5)) / steps - 1;
}

/// The x of a line at y, reckoned from the nearer end since the other may be very far away.
double xOnLine(Point one, Point other, double y) {
    if (std::abs(one.y - y) > std::abs(other.y - y)) std::swap(one, other);
    // The heights of the ends must differ; addCut() asks only for lines that cross y.
    return one.x + (other.x - one.x) * ((y - one.y) / (other.y - one.y));
}

double yOnLine(Point one, Point other, double x) { return xOnLine({one.y, one.x}, {other.y, other.x}, x); }

}  // namespace

void SEdgeList::build(const Path& path, const Matrix& toPixels, double tolerance, const PixelBox& box) {
    edges_.clear();
    low_ = {box.left - 1.0, box.top - 1.0};
    high_ = {box.right + 1.0, box.bottom + 1.0};
    figureStart_ = current_ = {};
    Flattener<SEdgeList>::flatten(path, toPixels, tolerance, *this);
    // moveTo() closes the figure before it, but none follows the last one.
    close();
    std::ranges::sort(edges_, {}, &SEdge::top);
}

void SEdgeList::moveTo(Point point) {
    close();
    figureStart_ = current_ = point;
}

void SEdgeList::lineTo(Point point, bool) {
    if (point == current_) return;
    const bool down = current_.y <= point.y;
    addCut(down ? current_ : point, down ? point : current_, down ? 1 : -1);
    current_ = point;
}

void SEdgeList::addCut(Point upper, Point lower, std::int32_t direction) {
    if (lower.y <= low_.y || upper.y >= high_.y) return;
    if (upper.y < low_.y) upper = {xOnLine(upper, lower, low_.y), low_.y};
    if (lower.y > high_.y) lower = {xOnLine(upper, lower, high_.y), high_.y};
    const bool rightwards = upper.x < lower.x;
    // The side that the line meets first comes first. With sides at -1 and 11, a line from (-5, 0)
    // to (5, 10) is cut at (-1, 4), and add() makes its first piece upright at x = -1.
    for (const double side : {rightwards ? low_.x : high_.x, rightwards ? high_.x : low_.x}) {
        if ((upper.x < side) == (lower.x < side)) continue;
        // Rounding must not put the crossing above or below the ends, or a piece would run
        // upwards.
        const Point crossing{side, std::clamp(yOnLine(upper, lower, side), upper.y, lower.y)};
        add(upper, crossing, direction);
        upper = crossing;
    }
    add(upper, lower, direction);
}

void SEdgeList::add(Point upper, Point lower, std::int32_t direction) {
    const double top = onHeightGrid(upper.y), bottom = onHeightGrid(lower.y);
    const double xTop = std::clamp(upper.x, low_.x, high_.x), xBottom = std::clamp(lower.x, low_.x, high_.x);
    // Ends that round to one height leave a flat edge with slope 0, which SScanner::touchRow()
    // still uses to mark pixels.
    edges_.push_back({top, bottom, xTop, xBottom, bottom > top ? (xBottom - xTop) / (bottom - top) : 0, direction});
}

}  // namespace folioport::graphics
