#include "components/docxrenderer/page/addPathMarks.h"

#include "components/docxrenderer/page/DrawnPage.h"
#include "components/docxrenderer/page/onWhite.h"
#include "components/docxrenderer/thresholds.h"

namespace folioport::docxrenderer {
namespace {

using graphics::Box;
using graphics::Path;
using graphics::Point;
using graphics::Rgba;

constexpr std::uint8_t opaque = 255;

/// The tiny steps of a plotted curve are neither.
bool isLevelOrUpright(const Box& edge) {
    constexpr double steepest = 0.02, rounding = 0.001;
    const auto [deviation, length] = std::minmax(edge.width, edge.height);
    return deviation <= std::clamp(steepest * length, rounding, threshold::levelDeviation);
}

/// Its corners may be round: all straight edges are level or upright, and most of its top and bottom is straight.
bool isBox(const Path& path, const Box& bounds) {
    double alongTop = 0, alongBottom = 0;
    bool hasSlope = false;
    Point start, from;
    path.forEachStep([&](Path::Step step, std::span<const Point> points) {
        const Point to = points.empty() ? start : points.back();
        if (step == Path::Step::move) start = to;
        if (step == Path::Step::line || step == Path::Step::close) {
            const Box edge = Box::between(from, to);
            hasSlope |= std::min(edge.width, edge.height) > threshold::levelDeviation;
            if (edge.bottom() <= bounds.y + threshold::thinnestRule) alongTop = std::max(alongTop, edge.width);
            if (edge.y >= bounds.bottom() - threshold::thinnestRule) alongBottom = std::max(alongBottom, edge.width);
        }
        from = to;
    });
    return !hasSlope && std::min(alongTop, alongBottom) > bounds.width / 2;
}

/// All points lie on it, and those that control its curves hardly beyond.
bool isCircle(const Path& path, const Box& bounds) {
    constexpr std::size_t fewestPoints = 8;
    constexpr double nearest = 0.9, farthest = 1.2;
    const Point centre = bounds.centre();
    const double radius = std::max(bounds.width, bounds.height) / 2;
    return path.points().size() >= fewestPoints && std::ranges::all_of(path.points(), [&](Point point) {
               const double distance = std::hypot(point.x - centre.x, point.y - centre.y);
               return distance >= nearest * radius && distance <= farthest * radius;
           });
}

/// The corners of a figure without curves.
struct Polygon {
    std::span<const Point> corners;
    bool isClosed = false;

    std::size_t edgeCount() const { return corners.size() - (isClosed ? 0 : 1); }
    Box edge(std::size_t number) const { return Box::between(corners[number], corners[(number + 1) % corners.size()]); }
    Box bounds() const {
        Box box = edge(0);
        for (std::size_t number = 1; number < corners.size(); ++number) box = box.joined(edge(number));
        return box;
    }
    bool runsClockwise() const {
        double area = 0;
        for (std::size_t number = 2; number < corners.size(); ++number) {
            const Point one = corners[number - 1] - corners[0], other = corners[number] - corners[0];
            area += one.x * other.y - one.y * other.x;
        }
        return area > 0;
    }

    bool isRectangle() const {
        if (corners.size() != 4 && corners.size() != 5) return false;
        for (std::size_t number = 0; number < corners.size(); ++number) {
            if (!isLevelOrUpright(edge(number))) return false;
        }
        return true;
    }
};

/// None for a path with a curve.
std::vector<Polygon> polygonsOf(const Path& path) {
    std::vector<Polygon> polygons;
    if (std::ranges::count(path.steps(), Path::Step::curve) > 0) return polygons;
    path.forEachStep([&](Path::Step step, std::span<const Point> points) {
        if (step == Path::Step::move) return polygons.push_back({points});
        Polygon& last = polygons.back();
        last.corners = {last.corners.data(), last.corners.size() + points.size()};
        last.isClosed = step == Path::Step::close;
    });
    return polygons;
}

Mark ruleIn(const Box& line, bool isLevel, double thickness) {
    thickness = std::max(thickness, threshold::thinnestRule);
    if (isLevel)
        return {.box = {line.x, line.centre().y - thickness / 2, line.width, thickness}, .kind = Mark::levelRule};
    return {.box = {line.centre().x - thickness / 2, line.y, thickness, line.height}, .kind = Mark::uprightRule};
}

/// A border with mitred ends is a rule too.
std::optional<Mark> filledMarkOf(const Polygon& polygon, const ClipArea& clip) {
    constexpr double leastElongation = 4;
    const bool isRectangle = polygon.isRectangle();
    const Box box = isRectangle ? polygon.bounds().intersection(clip.box) : polygon.bounds();
    const auto [thickness, length] = std::minmax(box.width, box.height);
    if (thickness < 0) return Mark{.box = box};
    if (thickness <= threshold::thickestFilledRule && (isRectangle || length >= leastElongation * thickness))
        return ruleIn(box, box.width >= box.height, thickness);
    if (isRectangle && clip.isRectangle) return Mark{.box = box, .isBox = true, .kind = Mark::rectangle};
    return std::nullopt;
}

/// Then they may be holes in each other.
bool mayOverlap(std::span<const Mark> marks) {
    constexpr std::size_t mostCompared = 100;
    std::vector<Box> boxes;
    for (const Mark& mark : marks) {
        if (mark.kind != Mark::rectangle) continue;
        const Box inside = mark.box.grown(-threshold::levelDeviation);
        if (boxes.size() == mostCompared ||
            std::ranges::any_of(boxes, [&](const Box& box) { return box.touches(inside); }))
            return true;
        boxes.push_back(inside);
    }
    return false;
}

bool addFilledParts(std::vector<Mark>& parts, std::span<const Polygon> polygons, graphics::FillRule rule,
                    const graphics::CBrush& brush, const ClipArea& clip) {
    if (brush.gradient()) return false;
    for (const Polygon& polygon : polygons) {
        if (polygon.corners.size() < 3) continue;
        std::optional<Mark> mark = filledMarkOf(polygon, clip);
        if (!mark) return false;
        mark->color = onWhite(brush.rgba());
        mark->hidesBox = brush.rgba().alpha == opaque && clip.isRectangle && polygon.isRectangle();
        parts.push_back(*mark);
    }
    const std::size_t clockwise = std::ranges::count_if(polygons, &Polygon::runsClockwise);
    const bool hasNoHoles = rule == graphics::FillRule::nonZero && (clockwise == 0 || clockwise == polygons.size());
    return hasNoHoles || !mayOverlap(parts);
}

bool addStrokedParts(std::vector<Mark>& parts, std::span<const Polygon> polygons, const graphics::CPen& pen,
                     double width) {
    for (const Polygon& polygon : polygons) {
        const bool hasBareEnds = pen.startCap == IKwRenderer::flatCap && polygon.edgeCount() == 1;
        for (std::size_t number = 0; number < polygon.edgeCount(); ++number) {
            const Box edge = polygon.edge(number);
            if (!isLevelOrUpright(edge)) return false;
            parts.push_back(ruleIn(hasBareEnds ? edge : edge.grown(width / 2), edge.width >= edge.height, width));
            parts.back().color = onWhite(pen.rgba());
        }
    }
    return true;
}

std::optional<Rgba> onlyColorOf(graphics::Painting painting, const graphics::DrawingState& state) {
    if (!painting.fill) return onWhite(state.pen.rgba());
    if (state.brush.gradient() || (painting.stroke && state.pen.rgba() != state.brush.rgba())) return std::nullopt;
    return onWhite(state.brush.rgba());
}

std::vector<Mark> marksOf(const Path& path, graphics::Painting painting, const graphics::DrawingState& state,
                          const ClipArea& clip) {
    const graphics::Matrix toPage = state.transform.then(toPoints);
    const double penWidth = painting.stroke ? state.pen.width() * toPage.scale() : 0;
    Path onPage;
    onPage.append(path, toPage);
    const std::vector<Polygon> polygons = polygonsOf(onPage);

    std::vector<Mark> parts;
    if (!polygons.empty() && (!painting.fill || addFilledParts(parts, polygons, *painting.fill, state.brush, clip)) &&
        (!painting.stroke || addStrokedParts(parts, polygons, state.pen, penWidth)))
        return parts;
    const double margin = std::max(penWidth, threshold::thinnestRule);
    const Box bounds = onPage.bounds();
    const bool isRound = isCircle(onPage, bounds);
    return {{.box = bounds.grown(margin),
             .isBox = isBox(onPage, bounds),
             .isDisc = isRound && painting.fill,
             .isRing = isRound && !painting.fill,
             .color = onlyColorOf(painting, state)}};
}

}  // namespace

void addPathMarks(std::vector<Mark>& marks, const Path& path, graphics::Painting painting,
                  const graphics::DrawingState& state, const ClipArea& clip, std::uint32_t order) {
    if (state.brush.rgba().alpha == 0) painting.fill.reset();
    if (state.pen.rgba().alpha == 0) painting.stroke = false;
    if (!painting.fill && !painting.stroke) return;
    for (Mark& mark : marksOf(path, painting, state, clip)) {
        mark.order = order;
        if (clip.crop(mark.box)) marks.push_back(mark);
    }
}

}  // namespace folioport::docxrenderer
