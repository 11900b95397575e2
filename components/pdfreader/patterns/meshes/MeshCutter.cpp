/*
 * Limits how finely a shading is cut and how much work its triangles may take. Grids are joined
 * row by row in addStrip, and their triangles go through addTriangle like single ones, on to the
 * paint of a derived class. That class can draw on the same budget through spend.
 */
#include "components/pdfreader/patterns/meshes/MeshCutter.h"

#include "platform/object/Failure.h"

namespace folioport::pdfreader {
namespace {

constexpr double workOfTriangle = 16;
constexpr double costOfCorners = 60;  // nanoseconds
constexpr double workOfAnyMesh = 100e6;
constexpr double mostMeshLayers = 16;  // how often a mesh may cover its view

}  // namespace

graphics::Box boundsOf(std::span<const graphics::Point> points) {
    graphics::Point low = points.front(), high = low;
    for (const graphics::Point& point : points) {
        low = {std::min(low.x, point.x), std::min(low.y, point.y)};
        high = {std::max(high.x, point.x), std::max(high.y, point.y)};
    }
    return graphics::Box::between(low, high);
}

int stepsFor(double wanted, int most) {
    // The limit comes before the cast, as a huge number wouldn't fit an int. NaN fails the
    // comparison and gives 1.
    return wanted > 1 ? static_cast<int>(std::ceil(std::min<double>(wanted, most))) : 1;
}

int stepsOfColor(double length) {
    constexpr double pixelsOfStep = 6;
    constexpr int mostSteps = 32;
    // So 60 pixels give 10 steps, and from 192 pixels on it stays at 32.
    return stepsFor(length / pixelsOfStep, mostSteps);
}

MeshCutter::MeshCutter(const graphics::Matrix& toDevice, const graphics::Box& view, std::stop_token stop,
                       const graphics::Workload& work)
    : toDevice_(toDevice),
      view_(view),
      stop_(std::move(stop)),
      work_(work),
      workLeft_(workOfAnyMesh + mostMeshLayers * view.width * view.height) {}

bool MeshCutter::sees(const graphics::Box& box) const {
    return box.x < view_.right() && box.right() > view_.x && box.y < view_.bottom() && box.bottom() > view_.y;
}

void MeshCutter::checkStop() const {
    if (stop_.stop_requested()) throw Cancelled();
}

void MeshCutter::addTriangle(const ShadedPoint& a, const ShadedPoint& b, const ShadedPoint& c) {
    checkStop();
    // A triangle is paid for even if it isn't painted, so a mesh of useless ones comes to an end
    // too.
    spend(workOfTriangle);
    work_.count(costOfCorners);
    // A NaN or an infinity in one corner carries over to the sum, so a single test covers all
    // three.
    if (!isExhausted() && (a.point + b.point + c.point).isFinite()) paint(a, b, c);
}

void MeshCutter::addStrip() {
    for (std::size_t i = 1; i < row_.size(); ++i) {
        // Each cell is split along the diagonal that both of its triangles share.
        addTriangle(previousRow_[i - 1], previousRow_[i], row_[i - 1]);
        addTriangle(previousRow_[i], row_[i - 1], row_[i]);
    }
}

}  // namespace folioport::pdfreader
