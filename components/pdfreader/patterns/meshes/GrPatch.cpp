#include "components/pdfreader/patterns/meshes/GrPatch.h"

#include <bit>

#include "components/pdfreader/patterns/meshes/MeshColors.h"
#include "components/pdfreader/patterns/meshes/MeshCutter.h"
#include "graphics/raster/shapes/flatten.h"

namespace folioport::pdfreader {
namespace {

using graphics::Point;

/// A cubic curve through a patch, in device space.
struct PatchCurve {
    Point p0, p1, p2, p3;

    Point at(double t) const {
        const double s = 1 - t;
        return p0 * (s * s * s) + p1 * (3 * s * s * t) + p2 * (3 * s * t * t) + p3 * (t * t * t);
    }
    /// How many lines follow it closely enough, in shape and in colour: a power of two, and the same in both
    /// directions.
    int steps() const {
        constexpr double tolerance = 0.25;  // pixels
        constexpr int mostSteps = 128;
        using graphics::lengthOf;
        // n equal steps stay within 3/4 of the larger bend, divided by n².
        const double bend = std::max(lengthOf(p0 + p2 - p1 * 2), lengthOf(p1 + p3 - p2 * 2));
        const double length = lengthOf(p1 - p0) + lengthOf(p3 - p2) + lengthOf(p2 - p1);
        const int wanted = std::max(stepsFor(std::sqrt(0.75 * bend / tolerance), mostSteps), stepsOfColor(length));
        return std::bit_ceil<unsigned>(wanted);
    }
};

/// A side of a patch as straight lines, which depend on nothing but the side: so its neighbour has the same.
class PatchSide {
public:
    explicit PatchSide(const PatchCurve& curve) : curve_(curve), steps_(curve.steps()) {}

    int steps() const { return steps_; }
    Point at(double t) const {
        const double line = std::floor(t * steps_), share = t * steps_ - line;
        const Point start = curve_.at(line / steps_);
        return share > 0 ? start + (curve_.at((line + 1) / steps_) - start) * share : start;
    }

private:
    PatchCurve curve_;
    int steps_;
};

}  // namespace

void GrPatch::implyInnerPoints() {
    for (const int rowMirror : {0, 3}) {
        for (const int columnMirror : {0, 3}) {
            const auto p = [&](int i, int j) -> Point& { return points[4 * (i ^ rowMirror) + (j ^ columnMirror)]; };
            const Point sum =
                p(0, 0) * -4 + (p(0, 1) + p(1, 0)) * 6 - (p(0, 3) + p(3, 0)) * 2 + (p(3, 1) + p(1, 3)) * 3 - p(3, 3);
            p(1, 1) = sum * (1.0 / 9);
        }
    }
}

/// u runs with i and v with j. Where a patch folds over itself, the larger v lies on top.
void GrPatch::cut(const MeshColors& meshColors, MeshCutter& cutter) const {
    std::array<Point, 16> p;
    std::ranges::transform(points, p.begin(), cutter.toDevice());
    if (!cutter.sees(boundsOf(p))) return;

    const auto alongU = [&](int j) { return PatchCurve{p[j], p[4 + j], p[8 + j], p[12 + j]}; };
    const auto alongV = [&](int i) { return PatchCurve{p[4 * i], p[4 * i + 1], p[4 * i + 2], p[4 * i + 3]}; };
    const PatchSide bottom(alongU(0)), top(alongU(3)), left(alongV(0)), right(alongV(3));
    const int columns = std::max({bottom.steps(), alongU(1).steps(), alongU(2).steps(), top.steps()});
    const int rows = std::max({left.steps(), alongV(1).steps(), alongV(2).steps(), right.steps()});

    PatchCurve row;
    const auto placeAt = [&](double u, double v) {
        if (v == 0 || v == 1) return (v == 0 ? bottom : top).at(u);
        if (u == 0) row = {alongV(0).at(v), alongV(1).at(v), alongV(2).at(v), alongV(3).at(v)};
        return u == 0 ? left.at(v) : u == 1 ? right.at(v) : row.at(u);
    };
    cutter.addGrid(columns, rows, [&](double u, double v) {
        return ShadedPoint{placeAt(u, v), meshColors.mix({{colors[0], (1 - u) * (1 - v)},
                                                          {colors[1], (1 - u) * v},
                                                          {colors[2], u * v},
                                                          {colors[3], u * (1 - v)}})};
    });
}

}  // namespace folioport::pdfreader
