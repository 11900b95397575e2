/*
 * Reads gradient brushes and turns them into gradients for drawing. Reading brings the stops into
 * the range from 0 to 1 and expresses an ellipse as a unit circle with a matrix. unrolledOver then
 * writes repeated and mirrored copies out as one long gradient, and mean reduces the stops to a
 * single colour; both rely on that range.
 */
#include "components/xps/brushes/GradientBrush.h"

#include <limits>

#include "components/xps/markup/values.h"

namespace folioport::xps {
namespace {

std::array<double, 6> arrayOf(const Matrix& matrix) {
    return {matrix.a, matrix.b, matrix.c, matrix.d, matrix.e, matrix.f};
}

double dotProduct(Point one, Point other) { return one.x * other.x + one.y * other.y; }

}  // namespace

std::optional<GradientBrush> GradientBrush::read(const Element& brush) {
    GradientBrush gradient;
    const std::string list = std::string(brush.node.name()) + ".GradientStops";
    gradient.readStops(brush.node.child(list.c_str()), opacityOf(brush.node));
    if (gradient.stops_.empty()) return std::nullopt;

    const std::string_view spread = valueOf(brush.node, "SpreadMethod");
    gradient.spread_ = spread == "Repeat" ? Spread::repeat : spread == "Reflect" ? Spread::reflect : Spread::pad;
    Gradient& shape = gradient.shape_;
    shape.extendStart = shape.extendEnd = true;
    brush.is("RadialGradientBrush") ? gradient.readEllipse(brush.node) : gradient.readLine(brush.node);
    // readEllipse sets the matrix anew, so the brush's own transform has to be joined after the
    // shape is read.
    shape.matrix = arrayOf(Matrix::from(shape.matrix).then(readTransform(brush.property("Transform"))));
    return gradient;
}

void GradientBrush::readStops(pugi::xml_node list, double opacity) {
    for (const pugi::xml_node stop : list.children("GradientStop")) {
        auto color = Color::read(valueOf(stop, "Color"));
        if (!color) continue;
        color->alpha *= opacity;
        stops_.push_back({numberOf(stop, "Offset"), *color});
    }
    if (stops_.empty()) return;
    // Stable, so stops at the same offset keep their written order, which decides the two sides of
    // a sharp edge.
    std::ranges::stable_sort(stops_, {}, &Stop::offset);

    // Both are worked out before the outer stops go, as they depend on them. With stops at -0.5
    // and 0.5, the colour at 0 is an even mixture of the two, and the one at 1 is that of 0.5.
    const Stop first{0, colorAt(0)}, last{1, colorAt(1)};
    std::erase_if(stops_, [](const Stop& stop) { return stop.offset < 0 || stop.offset > 1; });
    if (stops_.empty() || stops_.front().offset > 0) stops_.insert(stops_.begin(), first);
    if (stops_.back().offset < 1) stops_.push_back(last);
}

Color GradientBrush::colorAt(double offset) const {
    const auto after = std::ranges::upper_bound(stops_, offset, {}, &Stop::offset);
    if (after == stops_.begin()) return after->color;
    const Stop& before = after[-1];
    if (after == stops_.end()) return before.color;
    // The stop before lies at `offset` or below and the one after lies beyond it, so the divisor
    // isn't zero.
    return before.color.mixed(after->color, (offset - before.offset) / (after->offset - before.offset));
}

void GradientBrush::readLine(pugi::xml_node brush) {
    const Point start = pointOf(brush, "StartPoint"), end = pointOf(brush, "EndPoint");
    shape_.x0 = start.x;
    shape_.y0 = start.y;
    shape_.x1 = end.x;
    shape_.y1 = end.y;
}

/// It becomes the circle of radius 1 around the origin.
void GradientBrush::readEllipse(pugi::xml_node brush) {
    const Point centre = pointOf(brush, "Center");
    const Matrix ellipse = Matrix::onto({centre.x, centre.y, numberOf(brush, "RadiusX"), numberOf(brush, "RadiusY")});
    // The centre (50, 50), radii of 40 and 20 and the origin (70, 50) give the focus (0.5, 0). A
    // radius of 0 leaves no inverse, and the point is then taken as it stands.
    const Point focus = ellipse.inverse().value_or(Matrix())(pointOf(brush, "GradientOrigin"));
    shape_.radial = true;
    shape_.x0 = focus.x;
    shape_.y0 = focus.y;
    shape_.r1 = 1;
    shape_.matrix = arrayOf(ellipse);
}

/// For circles, one that is at least as large.
double GradientBrush::offsetAt(Point point) const {
    constexpr double slowestGrowth = 0.05;  // circles around a focus on their rim never reach what lies behind it
    const Point start{shape_.x0, shape_.y0}, way = Point{shape_.x1, shape_.y1} - start, place = point - start;
    if (!shape_.radial) return dotProduct(place, way) / dotProduct(way, way);
    // The circle at offset t has the radius t and its centre t * way from the focus, so it reaches
    // at least t * (1 - |way|) from the focus. With |way| 0.5, a point 1.5 away gets 3.
    return std::hypot(place.x, place.y) / std::max(1 - std::hypot(way.x, way.y), slowestGrowth);
}

GradientBrush::Range GradientBrush::rangeOver(const Box& area) const {
    const auto toShape = Matrix::from(shape_.matrix).inverse();
    if (spread_ == Spread::pad || !toShape) return {};
    const auto at = [&](double x, double y) { return offsetAt((*toShape)({x, y})); };
    // The corners suffice: along a line the offset is linear, and the distance from a focus is
    // greatest at a corner.
    const auto [least, most] = std::minmax(
        {at(area.x, area.y), at(area.right(), area.y), at(area.x, area.bottom()), at(area.right(), area.bottom())});
    // Offsets from -0.3 to 2.4 give -1 to 3, thus 4 repetitions.
    return {shape_.radial ? 0 : std::floor(least), std::floor(most) + 1};
}

std::shared_ptr<const Gradient> GradientBrush::unrolledOver(const Box& area) const {
    constexpr double mostRepetitions = 500, mostStops = 10'000;
    const auto [first, end] = rangeOver(area);
    const double count = end - first;
    // Written as a negation so that NaN, which a repeated line without length yields, also ends
    // here.
    if (count != 1 && !(count > 1 && count <= mostRepetitions && count * stops_.size() <= mostStops)) return nullptr;

    const auto gradient = std::make_shared<Gradient>(shape_);
    gradient->x0 = std::lerp(shape_.x0, shape_.x1, first);
    gradient->y0 = std::lerp(shape_.y0, shape_.y1, first);
    gradient->x1 = std::lerp(shape_.x0, shape_.x1, end);
    gradient->y1 = std::lerp(shape_.y0, shape_.y1, end);
    gradient->r1 = shape_.r1 * end;
    for (int repetition = 0; repetition < count; ++repetition) {
        const bool isMirrored = spread_ == Spread::reflect && std::fmod(first + repetition, 2) != 0;
        for (std::size_t i = 0; i < stops_.size(); ++i) {
            const auto& [offset, color] = stops_[isMirrored ? stops_.size() - 1 - i : i];
            // Mirrored copies run through the stops backwards, which keeps the offsets ascending.
            // With 4 repetitions, offset 0.5 of the second becomes 1.5 / 4 = 0.375.
            gradient->stops.push_back(
                {(repetition + (isMirrored ? 1 - offset : offset)) / count, color.bgr(), byteOf(color.alpha)});
        }
    }
    return gradient;
}

Color GradientBrush::mean() const {
    Color mean = stops_.front().color;  // of all before a stop
    for (std::size_t i = 1; i < stops_.size(); ++i) {
        const Stop &before = stops_[i - 1], &stop = stops_[i];
        // The segment's mean joins that of what lies before it, weighted by length: black at 0 and
        // white at 0.5 and 1 give half white, then three quarters. The test avoids 0 / 0 for
        // several stops at 0.
        if (stop.offset > 0) mean = mean.mixed(before.color.mixed(stop.color, 0.5), 1 - before.offset / stop.offset);
    }
    return mean;
}

}  // namespace folioport::xps
