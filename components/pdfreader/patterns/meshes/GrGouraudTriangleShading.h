#pragma once

#include "components/pdfreader/patterns/meshes/MeshColors.h"
#include "components/pdfreader/patterns/shadings/GrMeshShading.h"

namespace folioport::pdfreader {

/// A mesh of triangles, which are either free or form a lattice.
class GrGouraudTriangleShading final : public GrMeshShading {
public:
    /// The numbers of its vertices.
    using Triangle = std::array<std::uint32_t, 3>;

    explicit GrGouraudTriangleShading(MeshColors colors) : colors_(std::move(colors)) {}

    /// One of these two reads the mesh, as far as its data and its bound go.
    void readFree(MeshReader& reader);
    void readLattice(MeshReader& reader, std::int32_t verticesPerRow);

    std::span<const Triangle> triangles() const { return triangles_; }

    void cut(MeshCutter& cutter) const override;
    graphics::Box bounds() const override;
    std::span<const Shade> ramp() const override { return colors_.ramp(); }
    std::optional<std::int32_t> typicalColor() const override;
    std::size_t bytes() const override;

private:
    /// False at the end. Its colour has the number of the vertex.
    bool readVertex(MeshReader& reader);
    void cutTriangle(const Triangle& triangle, MeshCutter& cutter) const;

    MeshColors colors_;
    std::vector<graphics::Point> vertices_;
    std::vector<Triangle> triangles_;
};

}  // namespace folioport::pdfreader
