/*
 * Builds and examines paths kept as two lists: steps, and the points they use. A move or a line
 * takes one point, a curve three and a close none, so the lists must grow together. A path that
 * isn't empty begins with a move, which the other methods rely on, and the start of the current
 * figure is remembered for drawing on after a close.
 */
#include "graphics/drawing/Path.h"

namespace folioport::graphics {
namespace {

constexpr double quarterTurn = std::numbers::pi / 2;
constexpr double fullTurn = 2 * std::numbers::pi;

/// The angle on the unit circle that the ellipse's matrix sends onto the ray at `degrees`, in the same turn.
double circleAngle(double degrees, const Box& ellipse) {
    const double ray = degrees * radiansPerDegree;
    if (ellipse.width == 0 || ellipse.height == 0) return ray;
    // Stretching a circle turns its rays. In an ellipse of 20 by 10, the ray at 45 degrees meets
    // the point whose circle angle is about 63.4. A flat ellipse has no such answer and keeps the
    // ray.
    const double angle = std::atan2(std::sin(ray) * std::abs(ellipse.width), std::cos(ray) * std::abs(ellipse.height));
    return ray + std::remainder(angle - ray, fullTurn);
}

Point onCircle(double angle) { return {std::cos(angle), std::sin(angle)}; }

}  // namespace

Path Path::rectangle(const Box& box) {
    Path path;
    path.moveTo({box.x, box.y});
    path.lineTo({box.right(), box.y});
    path.lineTo({box.right(), box.bottom()});
    path.lineTo({box.x, box.bottom()});
    path.close();
    return path;
}

void Path::moveTo(Point point) {
    // A move right after a move replaces it, so figures of a single point don't pile up.
    if (!steps_.empty() && steps_.back() == Step::move) {
        points_.back() = point;
    } else {
        steps_.push_back(Step::move);
        points_.push_back(point);
    }
    figureStart_ = point;
}

void Path::continueFigure(Point otherwise) {
    if (steps_.empty()) {
        moveTo(otherwise);
    } else if (steps_.back() == Step::close) {
        // After a close, drawing goes on in a new figure from the point where the closed one
        // began.
        moveTo(figureStart_);
    }
}

void Path::lineTo(Point point) {
    // Without a current point there is nothing to draw from, so the first line just sets the
    // start.
    if (steps_.empty()) return moveTo(point);
    continueFigure(point);
    steps_.push_back(Step::line);
    points_.push_back(point);
}

void Path::curveTo(Point control1, Point control2, Point end) {
    continueFigure(control1);
    steps_.push_back(Step::curve);
    points_.insert(points_.end(), {control1, control2, end});
}

void Path::arcTo(const Box& box, double startAngle, double sweepAngle) {
    const Matrix ellipse{box.width / 2, 0, 0, box.height / 2, box.centre().x, box.centre().y};
    const bool whole = std::abs(sweepAngle) >= 360;
    startAngle = std::fmod(startAngle, 360);
    const double start = circleAngle(startAngle, box);
    const double sweep =
        whole ? std::copysign(fullTurn, sweepAngle) : circleAngle(startAngle + sweepAngle, box) - start;

    const Point first = ellipse(onCircle(start));
    // A full ellipse is a figure of its own, closed at the end; a part is joined to the current
    // point by a line, unless it begins right there.
    if (whole) {
        moveTo(first);
    } else if (currentPoint() != first) {
        lineTo(first);
    }
    // An endless sweep couldn't be turned into a number of pieces. The start point is already in
    // the path by then.
    if (!std::isfinite(sweep)) return;

    // Each curve spans at most a quarter turn. The small deduction keeps a rounding error from
    // adding a piece, so a full turn gives 4; a sweep of 0 gives none.
    const int pieces = static_cast<int>(std::ceil(std::abs(sweep) / quarterTurn - 1e-9));
    for (int piece = 0; piece < pieces; ++piece) {
        // The handle length makes the curve follow the arc closely, about 0.5523 for a quarter
        // turn. It is negative for a negative sweep, so the same formula serves both directions.
        const double step = sweep / pieces, handle = 4.0 / 3 * std::tan(step / 4);
        const Point from = onCircle(start + step * piece), to = onCircle(start + step * (piece + 1));
        curveTo(ellipse(from + Point{-from.y, from.x} * handle), ellipse(to + Point{to.y, -to.x} * handle),
                ellipse(to));
    }
    if (whole) close();
}

void Path::close() {
    if (!steps_.empty() && steps_.back() != Step::close) steps_.push_back(Step::close);
}

void Path::append(const Path& other, const Matrix& matrix) {
    if (other.isEmpty()) return;
    // Stands for the other path's first step, so that one is skipped below. Going through moveTo
    // also replaces a move still pending here.
    moveTo(matrix(other.points_.front()));
    steps_.insert(steps_.end(), other.steps_.begin() + 1, other.steps_.end());
    for (const Point point : other.points().subspan(1)) points_.push_back(matrix(point));
    // The last figure of the other path may begin elsewhere than its first, so its start is taken
    // over separately.
    figureStart_ = matrix(other.figureStart_);
}

void Path::clear() {
    steps_.clear();
    points_.clear();
    figureStart_ = {};
}

std::optional<Point> Path::currentPoint() const {
    if (steps_.empty()) return std::nullopt;
    return steps_.back() == Step::close ? figureStart_ : points_.back();
}

bool Path::isFinite() const { return std::ranges::all_of(points_, &Point::isFinite); }

// Control points count too, so the box can be larger than the curves themselves.
Box Path::bounds() const {
    if (points_.empty()) return {};
    Point low = points_.front(), high = low;
    for (const Point point : points_) {
        low = {std::min(low.x, point.x), std::min(low.y, point.y)};
        high = {std::max(high.x, point.x), std::max(high.y, point.y)};
    }
    return Box::between(low, high);
}

std::optional<Box> Path::asRectangle() const {
    const auto& p = points_;
    if (p.size() != 4 && !(p.size() == 5 && p[4] == p[0])) return std::nullopt;
    // With one line fewer than points, the remaining step with a point must be the opening move,
    // so curves and second figures are ruled out. An unclosed figure of four points passes as
    // well.
    if (static_cast<std::size_t>(std::ranges::count(steps_, Step::line)) != p.size() - 1) return std::nullopt;
    const bool acrossFirst = p[0].y == p[1].y && p[1].x == p[2].x && p[2].y == p[3].y && p[3].x == p[0].x;
    const bool downFirst = p[0].x == p[1].x && p[1].y == p[2].y && p[2].x == p[3].x && p[3].y == p[0].y;
    // Corners 0 and 2 lie opposite each other in either direction. The comparisons are exact, so a
    // slightly turned rectangle isn't recognised.
    return acrossFirst || downFirst ? std::optional(Box::between(p[0], p[2])) : std::nullopt;
}

}  // namespace folioport::graphics
