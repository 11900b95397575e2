#pragma once

#include <optional>

#include "graphics/drawing/Path.h"

// Paths as straight lines between pixel coordinates.

namespace folioport::graphics {

inline double lengthOf(Point way) { return std::sqrt(way.x * way.x + way.y * way.y); }

/// The box around the path's image, cut to what a PixelBox holds. Nothing when a coordinate is no number, or too large
/// to reckon with; such a path must go no further.
std::optional<Box> boundsInPixels(const Path& path, const Matrix& toPixels);

/// Whether the image of an upright rectangle is one again.
bool keepsUpright(const Matrix& matrix);

/// The part of a line that lies in a box, as shares of its length.
struct LinePart {
    double from = 0;
    double to = 1;
};
std::optional<LinePart> partInside(Point from, Point to, const Box& box);

/// Visits a path and tells a receiver its lines: moveTo(point), lineTo(point, withinCurve) and close().
template <class Receiver>
class Flattener {
public:
    /// No line is further than `tolerance` from its curve, unless that takes too many.
    static void flatten(const Path& path, const Matrix& toPixels, double tolerance, Receiver& receiver) {
        path.visit(Flattener(path, toPixels, tolerance, receiver));
    }

    void moveTo(Point point) { receiver_.moveTo(current_ = toPixels_(point)); }
    void lineTo(Point point) { receiver_.lineTo(current_ = toPixels_(point), false); }
    void close() { receiver_.close(); }
    void curveTo(Point control1, Point control2, Point end) {
        const Point p0 = current_, p1 = toPixels_(control1), p2 = toPixels_(control2), p3 = toPixels_(end);
        const Point firstBend = p0 - p1 * 2 + p2, secondBend = p1 - p2 * 2 + p3;
        // n equal steps stay within 3/4 of the larger bend, divided by n².
        const double bend = std::max(lengthOf(firstBend), lengthOf(secondBend));
        const int lines = 1 + static_cast<int>(std::min(std::sqrt(0.75 * bend / tolerance_), mostLines_));
        const Point linear = (p1 - p0) * 3, square = firstBend * 3, cube = secondBend - firstBend;
        const double step = 1.0 / lines;
        for (int line = 1; line < lines; ++line) {
            const double t = line * step;
            receiver_.lineTo(p0 + (linear + (square + cube * t) * t) * t, true);
        }
        receiver_.lineTo(current_ = p3, false);
    }

private:
    static constexpr double linesOfCurve = 1024;
    static constexpr double linesOfPath = 8'000'000;

    Flattener(const Path& path, const Matrix& toPixels, double tolerance, Receiver& receiver)
        : toPixels_(toPixels),
          tolerance_(tolerance),
          mostLines_(std::min(linesOfCurve, linesOfPath / (path.steps().size() + 1))),
          receiver_(receiver) {}

    const Matrix& toPixels_;
    double tolerance_;
    double mostLines_;
    Receiver& receiver_;
    Point current_;
};

}  // namespace folioport::graphics
