/*
 * Walks each polyline twice, along one side and back along the other, and writes the points of
 * both as closed contours. addFigure() first turns the vertices into segments with unit directions
 * in the pen's space, where the ellipse is a circle of radius 1, so joins, caps and arcs need only
 * circle geometry. add() maps their points back to pixels. turnBack() has to run between the two
 * sides, because each pass reads segments_ and end_ in walking order. An open line gives one
 * contour with two caps, a closed line two contours.
 */
#include "graphics/raster/shapes/StrokeOutliner.h"

#include <utility>

#include "graphics/raster/shapes/flatten.h"

namespace folioport::graphics {
namespace {

constexpr double shortestSegment = 1e-6;  // pixels; a shorter one is a repeated point
constexpr double thinnestPen = 1e-6;
constexpr double widestPen = 1e8;
constexpr double chordsOfStroke = 500'000;  // of all its arcs
constexpr double finestArcStep = std::numbers::pi / 128;
constexpr double coarsestArcStep = std::numbers::pi / 4;

/// Points to the side that is outlined while going in this direction.
Point sideOf(Point direction) { return {direction.y, -direction.x}; }

}  // namespace

PenShape PenShape::of(const LineStyle& style, const Matrix& toPixels) {
    // The ellipse's axes are the eigenvectors of M Mᵀ, and their lengths the roots of its eigenvalues.
    const auto& [a, b, c, d, e, f] = toPixels;
    const double xx = a * a + c * c, yy = b * b + d * d, xy = a * b + c * d;
    const auto radiusOf = [&](double eigenvalue) {
        const double radius = std::abs(style.width) / 2 * std::sqrt(eigenvalue);
        const double least = std::max(style.minimumWidth / 2, thinnestPen);
        // Rounding can make the smaller eigenvalue slightly negative, and its root is then NaN;
        // the comparison fails and the least radius is taken. That limit also keeps the matrix
        // invertible.
        return radius > least ? std::min(radius, widestPen) : least;
    };
    if (!(std::abs(xy) > 1e-9 * (xx + yy))) {
        const double across = radiusOf(xx), down = radiusOf(yy);
        return {Matrix::scaling(across, down), std::max(across, down)};
    }
    const double spread = std::hypot((xx - yy) / 2, xy);
    const double larger = radiusOf((xx + yy) / 2 + spread), smaller = radiusOf((xx + yy) / 2 - spread);
    // With a = d = 2, b = c = 1 and width 2, xx = yy = 5 and xy = 4, so the eigenvalues are 9 and
    // 1, the radii 3 and 1, and the long axis is turned by 45°.
    return {Matrix::scaling(larger, smaller).then(Matrix::rotation(std::atan2(2 * xy, xx - yy) / 2)), larger};
}

double PenShape::reach(const LineStyle& style) const {
    constexpr double longestMiter = 1e4;
    const double miter = style.join == JoinMiter && style.miterLimit > 1 ? std::min(style.miterLimit, longestMiter) : 1;
    // The corners of a projecting cap are √2 radii from the line's end.
    return radius * std::max(miter, std::numbers::sqrt2) + 1;
}

const Path& StrokeOutliner::outline(const Polylines& lines, const LineStyle& style, const PenShape& pen,
                                    double tolerance) {
    style_ = &style;
    pen_ = pen.matrix;
    fromPixels_ = pen_.inverse().value_or(Matrix());
    tolerance_ = tolerance / std::max(pen.radius, 1.0);
    // A chord over the angle s stays within s² / 8 of its arc.
    const double affordableStep = std::numbers::pi * lines.vertexCount() / chordsOfStroke;
    // If each vertex turned by π, affordableStep would hold one side to about 500,000 chords: for
    // 10,000 vertices it is π / 50.
    arcStep_ = std::clamp(std::max(std::sqrt(8 * tolerance_), affordableStep), finestArcStep, coarsestArcStep);
    outline_.clear();
    for (const Polylines::Figure& figure : lines.figures()) {
        if (figure.size > 1) addFigure(lines.verticesOf(figure), figure.closed);
    }
    return outline_;
}

void StrokeOutliner::addFigure(std::span<const Polylines::Vertex> vertices, bool closed) {
    segments_.clear();
    end_ = vertices.front();
    for (const Polylines::Vertex& vertex : vertices.subspan(1)) {
        const Point inPixels = vertex.point - end_.point;
        // end_ stays where it is, so tiny steps add up: of three steps of 4e-7 along x, the third
        // makes one segment of 1.2e-6.
        if (std::abs(inPixels.x) + std::abs(inPixels.y) < shortestSegment) continue;
        const Point way = fromPixels_(inPixels);
        const double length = lengthOf(way);
        segments_.push_back({std::exchange(end_, vertex), way * (1 / length), length});
    }
    if (segments_.empty()) {  // a dot, which is its two caps
        if (style_->cap == CapButt) return;
        segments_.push_back({end_, {0, 1}, 0});
        closed = false;
    }
    newFigure_ = true;
    closed ? addClosedSide() : addOpenSide();
    turnBack();
    // The way back of an open line continues the same contour; that of a closed one needs its own
    // moveTo().
    newFigure_ = closed;
    closed ? addClosedSide() : addOpenSide();
    outline_.close();
}

// A→B, B→C with end_ at C becomes C→B, B→A with end_ at A. Whole vertices are swapped, so
// withinCurve stays with its point.
void StrokeOutliner::turnBack() {
    std::ranges::reverse(segments_);
    for (Segment& segment : segments_) {
        std::swap(segment.start, end_);
        segment.direction = segment.direction * -1;
    }
}

void StrokeOutliner::addClosedSide() {
    addJoin(segments_.back(), segments_.front());
    for (std::size_t i = 1; i < segments_.size(); ++i) addJoin(segments_[i - 1], segments_[i]);
    outline_.close();
}

void StrokeOutliner::addOpenSide() {
    for (std::size_t i = 1; i < segments_.size(); ++i) addJoin(segments_[i - 1], segments_[i]);
    addCap(end_.point, segments_.back().direction);
}

void StrokeOutliner::addJoin(const Segment& before, const Segment& after) {
    const Point corner = after.start.point, from = sideOf(before.direction), to = sideOf(after.direction);
    const double sine = from.x * to.y - from.y * to.x, cosine = from.x * to.x + from.y * to.y;
    // Where the sides of the two segments meet, they are √(2 / (1 + cosine)) from the corner.
    const auto meetWithin = [&](double distance) { return 2 <= distance * distance * (1 + cosine); };
    const SLineJoin join = after.start.withinCurve ? JoinRound : style_->join;
    const bool inner = sine < 0;
    // Inner sides meet |sine| / (1 + cosine) before the corner. That may use up half of the
    // shorter segment at most, which leaves room for its other corner: a right angle needs lengths
    // of at least 2. On the outside, an almost straight corner takes one point with any join.
    const bool meet = inner ? -2 * sine <= (1 + cosine) * std::min(before.length, after.length)
                            : meetWithin(1 + tolerance_) || (join == JoinMiter && meetWithin(style_->miterLimit));
    if (meet && 1 + cosine > 1e-8) return add(corner, (from + to) * (1 / (1 + cosine)));

    add(corner, from);
    if (inner) {
        add(corner, {});  // the way through the corner keeps short segments covered
    } else if (join == JoinRound) {
        // abs() also turns a sine of -0.0 into 0, so that a full reversal gives an arc of π and
        // not of -π.
        addArc(corner, from, std::atan2(std::abs(sine), cosine));
    }
    add(corner, to);
}

void StrokeOutliner::addCap(Point end, Point direction) {
    const Point side = sideOf(direction), beyond = style_->cap == CapProjecting ? direction : Point();
    add(end, beyond + side);
    if (style_->cap == CapRound) addArc(end, side, std::numbers::pi);
    // This is the outlined side of the way back, so the next side goes on from here.
    add(end, beyond - side);
}

/// The points between the arc's ends.
void StrokeOutliner::addArc(Point centre, Point from, double angle) {
    // An angle of π with steps of at most π / 4 gives 5 steps and so 4 points; the caller adds
    // both ends.
    const int steps = 1 + static_cast<int>(angle / arcStep_);
    const Matrix turn = Matrix::rotation(angle / steps);
    for (int step = 1; step < steps; ++step) add(centre, from = turn(from));
}

void StrokeOutliner::add(Point centre, Point offset) {
    const Point point = centre + pen_(offset);
    std::exchange(newFigure_, false) ? outline_.moveTo(point) : outline_.lineTo(point);
}

}  // namespace folioport::graphics
