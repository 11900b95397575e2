#include "graphics/raster/shapes/Stroker.h"

#include "graphics/raster/shapes/applyDashes.h"
#include "graphics/raster/shapes/flatten.h"

namespace folioport::graphics {
namespace {

bool isUpright(std::span<const Polylines::Vertex> vertices) {
    return std::ranges::adjacent_find(vertices, [](const Polylines::Vertex& one, const Polylines::Vertex& next) {
               return one.point.x != next.point.x && one.point.y != next.point.y;
           }) == vertices.end();
}

/// Moves the lines that run across one axis, so that a stroke of `width` whole pixels has its sides between pixels.
void snapAlong(double Point::*axis, std::span<Polylines::Vertex> vertices, bool closed, double width) {
    for (auto first = vertices.begin(); first != vertices.end();) {
        const Point start = first->point;
        const auto end =
            std::find_if(first, vertices.end(), [&](auto& next) { return next.point.*axis != start.*axis; });
        if (closed || end[-1].point != start) {
            const double snapped = std::floor(start.*axis - width / 2 + 0.5) + width / 2;
            for (; first != end; ++first) first->point.*axis = snapped;
        }
        first = end;
    }
}

}  // namespace

const Path& Stroker::outline(const Course& course, bool antialias) {
    PenShape pen = PenShape::of(course.style, course.toPixels);
    // The wider the stroke, the more a line's wrong direction shows at its caps.
    flatten(course, course.tolerance / std::clamp(pen.radius / 2, 1.0, 16.0));
    if (course.style.snap && keepsUpright(pen.matrix)) snapToPixels(pen, antialias);
    return outliner_.outline(dashed(course, pen.radius, pen.reach(course.style)), course.style, pen, course.tolerance);
}

const std::vector<Span>& Stroker::hairline(const Course& course) {
    spans_.clear();
    flatten(course, course.tolerance);
    const Polylines& lines = dashed(course, 0, 0);
    for (const Polylines::Figure& figure : lines.figures()) {
        const auto vertices = lines.verticesOf(figure);
        for (std::size_t i = 1; i < vertices.size(); ++i) {
            addHairline(vertices[i - 1].point, vertices[i].point, course.view);
        }
    }
    return spans_;
}

void Stroker::flatten(const Course& course, double tolerance) {
    lines_.clear();
    dashes_.clear();
    Flattener<Polylines>::flatten(course.path, course.toPixels, tolerance, lines_);
}

/// Only when all lines are upright: a slanted one among them would be bent.
void Stroker::snapToPixels(PenShape& pen, bool antialias) {
    const auto upright = [this](const Polylines::Figure& figure) { return isUpright(lines_.verticesOf(figure)); };
    if (!std::ranges::all_of(lines_.figures(), upright)) return;
    const auto pixelsOf = [](double radius) { return std::max(std::round(2 * radius), 1.0); };
    for (const Polylines::Figure& figure : lines_.figures()) {
        const auto vertices = lines_.verticesOf(figure);
        const bool hasInside = figure.closed && vertices.size() > 3;
        snapAlong(&Point::x, vertices, hasInside, pixelsOf(pen.matrix.a));
        snapAlong(&Point::y, vertices, hasInside, pixelsOf(pen.matrix.d));
    }
    const auto snapped = [&](double radius) {
        constexpr double inset = 0.01;  // or the pixels beside the stroke would be touched
        if (!antialias) return pixelsOf(radius) / 2 - inset;
        // A fine line lies within one pixel, and stays as light as it is.
        return std::round(2 * radius) > 0 ? pixelsOf(radius) / 2 : radius;
    };
    const double across = snapped(pen.matrix.a), down = snapped(pen.matrix.d);
    pen = {Matrix::scaling(across, down), std::max(across, down)};
}

const Polylines& Stroker::dashed(const Course& course, double radius, double reach) {
    if (!course.style.dashEnds) return lines_;
    // Each dash costs work in every row that it spans, so a wide pen gets fewer; more would lie on each other anyway.
    constexpr double mostDashes = 100'000, mostRowsOfDashes = 1'000'000;
    const double rows = std::max(std::min(2 * radius, course.view.height), 1.0);
    const auto affordable = static_cast<std::size_t>(std::min(mostDashes, mostRowsOfDashes / rows));
    const Box reached = grown(course.view, reach);
    return applyDashes(lines_, course.style, course.toPixels, reached, affordable, dashes_) ? dashes_ : lines_;
}

/// A pixel in each row of a steep line, and in each column of a flat one.
void Stroker::addHairline(Point from, Point to, const Box& view) {
    if (from.y > to.y) std::swap(from, to);
    const std::optional<LinePart> seen = partInside(from, to, view);
    if (!seen) return;
    const Point way = to - from;
    const Point upper = from + way * seen->from, lower = from + way * seen->to;
    const bool flat = std::abs(way.x) > way.y;
    const std::int32_t lastRow = pixelAt(std::min(lower.y, view.bottom()));
    std::int32_t entry = pixelAt(upper.x);
    for (std::int32_t y = pixelAt(std::max(upper.y, view.y)); y <= lastRow; ++y) {
        const std::int32_t next = pixelAt(y < lastRow ? upper.x + (y + 1 - upper.y) * way.x / way.y : lower.x);
        const std::int32_t exit = y == lastRow ? next : next - (next > entry) + (next < entry);
        const std::int32_t last = flat ? exit : entry;
        spans_.push_back({std::min(entry, last), y, std::abs(last - entry) + 1});
        entry = next;
    }
}

}  // namespace folioport::graphics
