#pragma once

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>
#include <optional>

namespace folioport::graphics {

inline constexpr double millimetresPerInch = 25.4;
inline constexpr double pointsPerInch = 72;
inline constexpr double millimetresPerPoint = millimetresPerInch / pointsPerInch;
inline constexpr double radiansPerDegree = std::numbers::pi / 180;

struct Point {
    double x = 0;
    double y = 0;

    bool operator==(const Point&) const = default;
    Point operator+(Point other) const { return {x + other.x, y + other.y}; }
    Point operator-(Point other) const { return {x - other.x, y - other.y}; }
    Point operator*(double factor) const { return {x * factor, y * factor}; }
    bool isFinite() const { return std::isfinite(x) && std::isfinite(y); }
};

/// An upright rectangle. A picture's box may have a negative width or height, which flips it.
struct Box {
    double x = 0;
    double y = 0;
    double width = 0;
    double height = 0;

    bool operator==(const Box&) const = default;
    double right() const { return x + width; }
    double bottom() const { return y + height; }
    Point centre() const { return {x + width / 2, y + height / 2}; }
    bool isEmpty() const { return !(width > 0 && height > 0); }
    bool isFinite() const { return std::isfinite(right()) && std::isfinite(bottom()); }

    static Box between(Point one, Point other) {
        return {std::min(one.x, other.x), std::min(one.y, other.y), std::abs(one.x - other.x),
                std::abs(one.y - other.y)};
    }
    double area() const { return isEmpty() ? 0 : width * height; }
    /// On every side; a negative margin shrinks it.
    Box grown(double margin) const { return {x - margin, y - margin, width + 2 * margin, height + 2 * margin}; }
    /// The box around both.
    Box joined(const Box& other) const {
        return between({std::min(x, other.x), std::min(y, other.y)},
                       {std::max(right(), other.right()), std::max(bottom(), other.bottom())});
    }
    /// For these three, edges belong to a box.
    bool contains(Point point) const {
        return x <= point.x && point.x <= right() && y <= point.y && point.y <= bottom();
    }
    bool contains(const Box& other) const {
        return x <= other.x && other.right() <= right() && y <= other.y && other.bottom() <= bottom();
    }
    bool touches(const Box& other) const {
        return x <= other.right() && other.x <= right() && y <= other.bottom() && other.y <= bottom();
    }
    /// Empty when they don't meet.
    Box intersection(const Box& other) const {
        const double left = std::max(x, other.x), top = std::max(y, other.y);
        return {left, top, std::min(right(), other.right()) - left, std::min(bottom(), other.bottom()) - top};
    }
};

/// Makes `bounds` the box around all that it was given.
inline void extend(std::optional<Box>& bounds, const Box& box) { bounds = bounds ? bounds->joined(box) : box; }

/// x' = a x + c y + e, y' = b x + d y + f.
struct Matrix {
    double a = 1, b = 0, c = 0, d = 1, e = 0, f = 0;

    static Matrix from(const std::array<double, 6>& m) { return {m[0], m[1], m[2], m[3], m[4], m[5]}; }
    static Matrix translation(double x, double y) { return {1, 0, 0, 1, x, y}; }
    static Matrix scaling(double x, double y) { return {x, 0, 0, y, 0, 0}; }
    /// Clockwise where y grows downwards.
    static Matrix rotation(double radians) {
        return {std::cos(radians), std::sin(radians), -std::sin(radians), std::cos(radians), 0, 0};
    }
    /// From the square between (0, 0) and (1, 1) to the box.
    static Matrix onto(const Box& box) { return {box.width, 0, 0, box.height, box.x, box.y}; }

    bool operator==(const Matrix&) const = default;
    Point operator()(Point point) const { return {a * point.x + c * point.y + e, b * point.x + d * point.y + f}; }
    /// The upright box around the box's image.
    Box around(const Box& box) const {
        const Point centre = (*this)(box.centre());
        const double width = std::abs(a * box.width) + std::abs(c * box.height);
        const double height = std::abs(b * box.width) + std::abs(d * box.height);
        return {centre.x - width / 2, centre.y - height / 2, width, height};
    }

    /// First this, then the next.
    Matrix then(const Matrix& next) const {
        const Point origin = next({e, f});
        return {a * next.a + b * next.c,
                a * next.b + b * next.d,
                c * next.a + d * next.c,
                c * next.b + d * next.d,
                origin.x,
                origin.y};
    }
    /// The same with `centre` in the place of the origin.
    Matrix about(Point centre) const {
        return translation(-centre.x, -centre.y).then(*this).then(translation(centre.x, centre.y));
    }

    double determinant() const { return a * d - b * c; }
    /// By how much lengths grow on average.
    double scale() const { return std::sqrt(std::abs(determinant())); }
    bool isFinite() const { return std::isfinite(a + b + c + d + e + f); }
    std::optional<Matrix> inverse() const {
        const double k = 1 / determinant();
        const Matrix result{d * k, -b * k, -c * k, a * k, (c * f - d * e) * k, (b * e - a * f) * k};
        return result.isFinite() ? std::optional(result) : std::nullopt;
    }
};

}  // namespace folioport::graphics
