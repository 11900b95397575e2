/*
 * Reads a mesh as a list of vertices and a list of triangles that refer to them by number, then
 * cuts it for painting. Both ways of reading take their vertices through readVertex, which keeps
 * vertex and colour numbers in step, so one number finds both. Cutting moves the corners to device
 * space and splits a triangle further only where its colours need it.
 */
#include "components/pdfreader/patterns/meshes/GrGouraudTriangleShading.h"

#include "components/pdfreader/patterns/meshes/MeshCutter.h"

namespace folioport::pdfreader {

void GrGouraudTriangleShading::readFree(MeshReader& reader) {
    int missing = 3;  // vertices of a triangle that stands alone
    for (std::uint32_t vertex = 0;; ++vertex) {
        const int flag = reader.readFlag();
        if (!readVertex(reader)) return;
        // The flags of the second and third vertex are read but have no effect.
        if (missing > 0) {
            if (--missing == 0) triangles_.push_back({vertex - 2, vertex - 1, vertex});
        } else if (flag == 0) {
            missing = 2;
        } else {
            // There is a triangle to go on from, as missing reaches 0 only when one is added.
            // After {0, 1, 2}, vertex 3 gives {1, 2, 3} with flag 1 and {0, 2, 3} with another
            // flag but 0.
            const auto [a, b, c] = triangles_.back();
            triangles_.push_back({flag == 1 ? b : a, c, vertex});
        }
    }
}

void GrGouraudTriangleShading::readLattice(MeshReader& reader, std::int32_t verticesPerRow) {
    if (verticesPerRow < 2) return;
    const std::uint32_t width = verticesPerRow;
    for (std::uint32_t end = 1; readVertex(reader); ++end) {
        // Triangles are made when a row is complete and has one above it. With a width of 3 and
        // end at 6, above takes 0 and 1, and the first cell gives {0, 1, 3} and {1, 3, 4}.
        if (end % width != 0 || end == width) continue;
        for (std::uint32_t above = end - 2 * width; above + 1 < end - width; ++above) {
            triangles_.push_back({above, above + 1, above + width});
            triangles_.push_back({above + 1, above + width, above + width + 1});
        }
    }
}

bool GrGouraudTriangleShading::readVertex(MeshReader& reader) {
    const graphics::Point point = reader.readPoint();
    colors_.readColor(reader);
    // A record cut short is known only after it was read. Its colour may be left over then, but
    // reading ends here, so the earlier numbers still match.
    if (!reader.endRecord() || bytes() > mostBytes) return false;
    vertices_.push_back(point);
    return true;
}

void GrGouraudTriangleShading::cut(MeshCutter& cutter) const {
    for (const Triangle& triangle : triangles_) {
        if (cutter.isExhausted()) return;
        cutTriangle(triangle, cutter);
    }
}

void GrGouraudTriangleShading::cutTriangle(const Triangle& triangle, MeshCutter& cutter) const {
    const auto [a, b, c] = triangle;
    const graphics::Matrix& toDevice = cutter.toDevice();
    const std::array corners{toDevice(vertices_[a]), toDevice(vertices_[b]), toDevice(vertices_[c])};
    const graphics::Box box = boundsOf(corners);
    if (!cutter.sees(box)) return;

    // The square's first row shrinks to the first corner.
    const auto pointAt = [&](double u, double v) {
        const double ofA = 1 - v, ofB = v * (1 - u), ofC = v * u;
        return ShadedPoint{corners[0] * ofA + corners[1] * ofB + corners[2] * ofC,
                           colors_.mix({{a, ofA}, {b, ofB}, {c, ofC}})};
    };
    // Where shades mix evenly the painter can blend between the corners, so one triangle will do.
    // Otherwise a box 60 pixels long gives 10 steps each way.
    const int steps = colors_.mixEvenly() ? 1 : stepsOfColor(std::max(box.width, box.height));
    if (steps > 1) return cutter.addGrid(steps, steps, pointAt);
    // These three places are the corners a, b and c. A grid of one step would add a second
    // triangle without area.
    cutter.addTriangle(pointAt(0, 0), pointAt(0, 1), pointAt(1, 1));
}

graphics::Box GrGouraudTriangleShading::bounds() const {
    return vertices_.empty() ? graphics::Box() : boundsOf(vertices_);
}

std::optional<std::int32_t> GrGouraudTriangleShading::typicalColor() const {
    return vertices_.empty() ? std::nullopt : std::optional(colors_.bgrValue(vertices_.size() / 2));
}

std::size_t GrGouraudTriangleShading::bytes() const {
    return sizeof *this + colors_.bytes() + std::span(vertices_).size_bytes() + triangles().size_bytes();
}

}  // namespace folioport::pdfreader
