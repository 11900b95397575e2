#pragma once

#include "components/pdfreader/patterns/shadings/GrMeshShading.h"

namespace folioport::pdfreader {

/// A shading whose functions tell the colour of each point of a rectangle.
class GrFunctionShading final : public GrMeshShading {
public:
    GrFunctionShading(const PdfObject& dictionary, ShadingColors colors);

    void cut(MeshCutter& cutter) const override;
    graphics::Box bounds() const override { return matrix_.around(domain_); }
    std::optional<std::int32_t> typicalColor() const override { return bgrValueOf(colorAt(domain_.centre())); }
    std::size_t bytes() const override { return sizeof *this; }

private:
    Shade colorAt(graphics::Point point) const { return colors_.at(std::array{point.x, point.y}); }

    ShadingColors colors_;
    graphics::Box domain_;
    graphics::Matrix matrix_;  // from the domain to the shading's space
};

}  // namespace folioport::pdfreader
