/*
 * Computes gradient colours in two stages. The constructor samples the stops into a table of even
 * steps and inverts the way from gradient to pixels. Shading then leads each pixel back into the
 * gradient, finds its position along the axis or among the circles, and looks the colour up in the
 * table.
 */
#include "graphics/drawing/GradientShader.h"

namespace folioport::graphics {
namespace {

constexpr Rgba unpainted{0, 0, 0, 0};

double dot(Point one, Point other) { return one.x * other.x + one.y * other.y; }

/// The colours at even steps from position 0 to 1.
void sampleStops(const std::vector<GradientStop>& stops, std::span<Rgba> colors) {
    if (stops.empty()) return std::fill(colors.begin(), colors.end(), unpainted);
    const double step = 1.0 / (colors.size() - 1);
    std::size_t i = 0;
    const GradientStop* before = &stops.front();
    // In the first round both stops are the same, so samples before the first stop take its
    // colour. Of two stops at one position, the later one rules from there on, which gives a hard
    // edge.
    for (const GradientStop& after : stops) {
        const Rgba from = Rgba::from(before->color, before->alpha), to = Rgba::from(after.color, after.alpha);
        const double length = after.position - before->position, perLength = length > 1e-12 ? 1 / length : 0;
        for (; i < colors.size() && i * step < after.position; ++i) {
            // The share is a fixed-point number with 0x10000 as the whole. Halfway from 0 to 255
            // it is 0x8000, and the rounded mix is 128.
            const int share = static_cast<int>(std::max(0.0, (i * step - before->position) * perLength) * 0x10000);
            const auto mix = [share](int one, int other) {
                return static_cast<std::uint8_t>(one + (((other - one) * share + 0x8000) >> 16));
            };
            colors[i] = {mix(from.red, to.red), mix(from.green, to.green), mix(from.blue, to.blue),
                         mix(from.alpha, to.alpha)};
        }
        before = &after;
    }
    std::ranges::fill(colors.subspan(i), Rgba::from(before->color, before->alpha));
}

}  // namespace

GradientShader::GradientShader(const Gradient& gradient, const Matrix& toPixels)
    : radial_(gradient.radial),
      extendStart_(gradient.extendStart),
      extendEnd_(gradient.extendEnd),
      start_{gradient.x0, gradient.y0},
      way_{gradient.x1 - gradient.x0, gradient.y1 - gradient.y0},
      startRadius_(gradient.r0),
      growth_(gradient.r1 - gradient.r0),
      fromPixels_(Matrix::from(gradient.matrix).then(toPixels).inverse()) {
    sampleStops(gradient.stops, colors_);
}

void GradientShader::shade(std::int32_t x, std::int32_t y, std::span<Rgba> colors) const {
    // Without an inverse, as when the matrix flattens the plane, nothing is painted.
    if (!fromPixels_) return std::fill(colors.begin(), colors.end(), unpainted);
    Point point = (*fromPixels_)({x + 0.5, y + 0.5}) - start_;
    for (Rgba& color : colors) {
        color = radial_ ? onCircles(point) : alongAxis(point);
        // One pixel to the right is the same step everywhere in the gradient, so the matrix is
        // applied in full only once per span.
        point = point + Point{fromPixels_->a, fromPixels_->b};
    }
}

Rgba GradientShader::alongAxis(Point point) const {
    // Projects the point onto the axis: with a way of (10, 0), the point (5, 3) lies at 50 / 100 =
    // 0.5.
    const double position = dot(point, way_) / dot(way_, way_);
    return reaches(position) ? colorAt(position) : unpainted;
}

/// The point lies on the circle of position t where a t² - 2 b t + c = 0; of two such circles the later one is on top.
Rgba GradientShader::onCircles(Point point) const {
    const double a = dot(way_, way_) - growth_ * growth_;
    const double b = dot(point, way_) + startRadius_ * growth_;
    const double c = dot(point, point) - startRadius_ * startRadius_;
    // Where no circle passes through the point, the root is not a number and both positions fail
    // the test below.
    const double q = b + std::copysign(std::sqrt(b * b - a * c), b);  // this form also holds when a is near 0
    const double one = q / a, other = c / q;
    for (const double position : {std::fmax(one, other), std::fmin(one, other)}) {
        // A circle needs a radius of at least 0. For concentric circles from radius 0 to 10 and a
        // point 5 away, the positions are 0.5 and -0.5; the second would have radius -5.
        if (std::isfinite(position) && startRadius_ + position * growth_ >= 0 && reaches(position)) {
            return colorAt(position);
        }
    }
    return unpainted;
}

Rgba GradientShader::colorAt(double position) const {
    const double share = position > 0 ? std::min(position, 1.0) : 0;
    // Rounds to the nearest entry: 0.5 takes entry 512 of 0 to 1023.
    return colors_[static_cast<std::size_t>(share * (colors_.size() - 1) + 0.5)];
}

}  // namespace folioport::graphics
