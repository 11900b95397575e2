#include "components/fo/shapes/arrowheads.h"

#include <ranges>

namespace folioport::fo {
namespace {

using document::Number;
using document::RtfShape;
using graphics::Point;

struct Arrowhead {
    Number kind, width, length;
};

/// With its tip at (0, 0), pointing to the right, one long and one wide.
graphics::Path formOf(Number kind) {
    graphics::Path form;
    const auto join = [&](std::initializer_list<Point> corners) {
        for (const Point corner : corners) form.lineTo(corner);
    };
    switch (*kind) {
        case RtfShape::Stealth: join({{-1, -0.5}, {0, 0}, {-1, 0.5}, {-0.6, 0}}); break;
        case RtfShape::Diamond: join({{-0.5, 0}, {0, -0.5}, {0.5, 0}, {0, 0.5}}); break;
        case RtfShape::Dot: form.arcTo({-0.5, -0.5, 1, 1}, 0, 360); break;
        default: join({{-1, -0.5}, {0, 0}, {-1, 0.5}}); break;
    }
    return form;
}

/// Adds the head at the first of the points, and answers where the line now ends.
Point addHead(const Arrowhead& head, const auto& points, double lineWidth, ArrowLine& arrow) {
    constexpr double thinnestBase = 2;  // thinner lines have heads of the same size
    const Point tip = *points.begin();
    const auto before = std::ranges::find_if(points, [&](Point point) { return point != tip; });
    if (!(head.kind > 0) || before == points.end()) return tip;

    const auto size = [&](Number code) {
        return std::max(lineWidth, thinnestBase) * (code == 0 ? 2 : code == 2 ? 5 : 3);
    };
    const Point way = tip - *before;
    const graphics::Matrix toTip = graphics::Matrix::scaling(size(head.length), size(head.width))
                                       .then(graphics::Matrix::rotation(std::atan2(way.y, way.x)))
                                       .then(graphics::Matrix::translation(tip.x, tip.y));
    (head.kind == RtfShape::OpenArrow ? arrow.openHeads : arrow.solidHeads).append(formOf(head.kind), toTip);
    return head.kind == RtfShape::Triangle || head.kind == RtfShape::Stealth ? toTip({-0.5, 0}) : tip;
}

}  // namespace

ArrowLine withArrowheads(const graphics::Path& path, const RtfShape& shape, double lineWidth) {
    if (path.points().empty() || path.steps().back() == graphics::Path::Step::close) return {path};
    ArrowLine arrow{path};
    arrow.line.movablePoints().front() =
        addHead({shape.LineStartArrowhead, shape.LineStartArrowWidth, shape.LineStartArrowLength}, path.points(),
                lineWidth, arrow);
    arrow.line.movablePoints().back() =
        addHead({shape.LineEndArrowhead, shape.LineEndArrowWidth, shape.LineEndArrowLength},
                path.points() | std::views::reverse, lineWidth, arrow);
    return arrow;
}

}  // namespace folioport::fo
