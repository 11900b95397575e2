#pragma once

#include "components/pdfreader/patterns/GrShading.h"
#include "interfaces/drawing/Gradient.h"

namespace folioport::pdfreader {

class ShadingColors;

/// An axial or a radial shading.
class GrGradientShading final : public GrShading {
public:
    /// Null without its coordinates.
    static std::unique_ptr<GrShading> create(const PdfObject& dictionary, bool radial, const ShadingColors& colors);

    /// `matrix` leads from the shading's space to that of the paths that are filled.
    std::shared_ptr<const Gradient> gradient(const graphics::Matrix& matrix, double opacity) const;

    bool needsPixels() const override { return false; }
    std::optional<std::int32_t> typicalColor() const override { return middleColor_; }
    std::size_t bytes() const override { return sizeof *this + gradient_.stops.size() * sizeof(GradientStop); }

private:
    Gradient gradient_;
    std::int32_t middleColor_ = 0;
};

}  // namespace folioport::pdfreader
