#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <vector>

#include "graphics/drawing/geometry.h"

namespace folioport::graphics {

enum class FillRule : std::uint8_t { nonZero, evenOdd };

/// Figures of lines and cubic curves. Every figure begins with a move, also one that follows a close.
class Path {
public:
    /// A move and a line take one point, a curve three, a close none.
    enum class Step : std::uint8_t { move, line, curve, close };

    static Path rectangle(const Box& box);

    /// Of two moves the second replaces the first.
    void moveTo(Point point);
    /// Without a current point these begin a figure at their first point, after a close at that figure's start.
    void lineTo(Point point);
    void curveTo(Point control1, Point control2, Point end);
    /// A line to the arc's start, and the arc of the ellipse in the box. The angles are degrees, clockwise from the
    /// right, of rays from the centre. A sweep of 360 or more, either way, is the whole ellipse as a closed figure.
    void arcTo(const Box& box, double startAngle, double sweepAngle);
    void close();
    void append(const Path& other, const Matrix& matrix = {});
    /// Keeps the memory for the next path.
    void clear();

    bool operator==(const Path&) const = default;
    bool isEmpty() const { return steps_.empty(); }
    std::span<const Step> steps() const { return steps_; }
    std::span<const Point> points() const { return points_; }
    std::span<Point> movablePoints() { return points_; }
    std::optional<Point> currentPoint() const;
    bool isFinite() const;
    /// The box around all points, those that control curves too.
    Box bounds() const;
    /// The box, when the path is nothing but one upright rectangle; to fill or clip, it needn't be closed.
    std::optional<Box> asRectangle() const;

    /// Calls the visitor's moveTo, lineTo, curveTo and close, as they would make this path.
    template <class Visitor>
    void visit(Visitor&& visitor) const {
        const Point* point = points_.data();
        for (const Step step : steps_) {
            switch (step) {
                case Step::move: visitor.moveTo(*point++); break;
                case Step::line: visitor.lineTo(*point++); break;
                case Step::curve:
                    visitor.curveTo(point[0], point[1], point[2]);
                    point += 3;
                    break;
                case Step::close: visitor.close(); break;
            }
        }
    }

    /// Calls `each(step, points)` with the points that the step takes.
    template <class Each>
    void forEachStep(Each&& each) const {
        std::span<const Point> rest = points_;
        for (const Step step : steps_) {
            const std::size_t count = step == Step::curve ? 3 : step == Step::close ? 0 : 1;
            each(step, rest.first(count));
            rest = rest.subspan(count);
        }
    }

private:
    void continueFigure(Point otherwise);

    std::vector<Step> steps_;
    std::vector<Point> points_;
    Point figureStart_;
};

}  // namespace folioport::graphics
