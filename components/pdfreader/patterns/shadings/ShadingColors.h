#pragma once

#include <optional>
#include <span>
#include <vector>

#include "components/pdfreader/colors/ColorCache.h"

namespace folioport::pdfreader {

/// Red, green and blue, from 0 to 255 and not rounded.
using Shade = std::array<float, 3>;

/// 0xBBGGRR.
std::int32_t bgrValueOf(const Shade& shade);
/// The largest difference of a component.
float distanceOf(const Shade& one, const Shade& other);
Shade mixShades(const Shade& from, const Shade& to, float share);
/// The shade at the place that the first number tells; without a ramp, the shade itself.
inline const Shade& throughRamp(const Shade& shade, std::span<const Shade> ramp) {
    return ramp.empty() ? shade : ramp[static_cast<std::size_t>(shade[0] + 0.5f)];
}

/// The colour space of a shading, and the functions that lead into it. The cache must outlive it.
class ShadingColors {
public:
    static constexpr std::size_t rampLength = 256;

    /// Nothing when the space is unusable, or the functions don't take so many inputs or give too few components.
    static std::optional<ShadingColors> read(const PdfObject& shading, std::size_t inputCount, ColorCache& cache);

    const GrColorSpace& space() const { return *space_; }
    bool hasFunctions() const { return !functions_.empty(); }
    /// Of the programs among its functions.
    std::size_t instructionCount() const;
    /// Whether mixing the components and mixing their shades come to the same.
    bool mixesEvenly() const;

    Shade ofComponents(std::span<const double> components) const;
    /// Through the functions.
    Shade at(std::span<const double> inputs) const;
    /// Through the functions, at even steps from one end of the interval to the other.
    std::vector<Shade> ramp(const Interval& inputs) const;

private:
    const GrColorSpace* space_ = nullptr;
    std::vector<const Function*> functions_;  // one for all components, or one for each
};

}  // namespace folioport::pdfreader
