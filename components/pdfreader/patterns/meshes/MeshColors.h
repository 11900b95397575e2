#pragma once

#include "components/pdfreader/patterns/meshes/MeshReader.h"
#include "components/pdfreader/patterns/shadings/ShadingColors.h"

namespace folioport::pdfreader {

/// The colours at the corners of a mesh, numbered as they were read. With functions each is their input, which is mixed
/// in place of their outputs.
class MeshColors {
public:
    /// A colour, and how much of it goes into a mixture.
    struct Share {
        std::uint32_t color;
        double weight;
    };

    MeshColors(ShadingColors colors, const MeshFormat& format);

    /// Answers its number.
    std::uint32_t readColor(MeshReader& reader);

    /// Empty without functions.
    std::span<const Shade> ramp() const { return ramp_; }
    /// Whether the shade of a mixture is the mixture of the shades.
    bool mixEvenly() const { return colors_.hasFunctions() || colors_.mixesEvenly(); }
    /// With functions, a place in the ramp.
    Shade mix(std::initializer_list<Share> shares) const;
    /// 0xBBGGRR.
    std::int32_t bgrValue(std::uint32_t color) const;
    std::size_t bytes() const { return components_.size() * sizeof(float) + ramp_.size() * sizeof(Shade); }

private:
    ShadingColors colors_;
    std::size_t componentCount_;
    Interval inputs_;
    std::vector<Shade> ramp_;
    std::vector<float> components_;
};

}  // namespace folioport::pdfreader
