#pragma once

#include "components/pdfreader/patterns/meshes/GrPatch.h"
#include "components/pdfreader/patterns/meshes/MeshColors.h"
#include "components/pdfreader/patterns/shadings/GrMeshShading.h"

namespace folioport::pdfreader {

/// A mesh of Coons patches or tensor-product patches.
class GrPatchMeshShading final : public GrMeshShading {
public:
    explicit GrPatchMeshShading(MeshColors colors) : colors_(std::move(colors)) {}

    /// As far as its data and its bound go. Only tensor-product patches come with their inner points.
    void read(MeshReader& reader, bool withInnerPoints);

    std::span<const GrPatch> patches() const { return patches_; }

    void cut(MeshCutter& cutter) const override;
    graphics::Box bounds() const override;
    std::span<const Shade> ramp() const override { return colors_.ramp(); }
    std::optional<std::int32_t> typicalColor() const override;
    std::size_t bytes() const override { return sizeof *this + colors_.bytes() + patches().size_bytes(); }

private:
    std::optional<GrPatch> readPatch(MeshReader& reader, bool withInnerPoints);

    MeshColors colors_;
    std::vector<GrPatch> patches_;
};

}  // namespace folioport::pdfreader
