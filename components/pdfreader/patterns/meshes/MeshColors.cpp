/*
 * Keeps the colours of a mesh as one flat list of components and mixes them by weight. With
 * functions the single component is their input, and a mixture becomes a place in a ramp worked
 * out once by the constructor.
 */
#include "components/pdfreader/patterns/meshes/MeshColors.h"

namespace folioport::pdfreader {

MeshColors::MeshColors(ShadingColors colors, const MeshFormat& format)
    : colors_(std::move(colors)), componentCount_(format.components.size()), inputs_(format.components.front()) {
    if (colors_.hasFunctions()) ramp_ = colors_.ramp(inputs_);
}

std::uint32_t MeshColors::readColor(MeshReader& reader) {
    reader.readColor(components_);
    // With 3 components, a list of 9 numbers makes the newest colour number 2.
    return components_.size() / componentCount_ - 1;
}

Shade MeshColors::mix(std::initializer_list<Share> shares) const {
    std::array<double, mostColorComponents> mixed;
    for (std::size_t i = 0; i < componentCount_; ++i) {
        mixed[i] = 0;
        for (const Share& share : shares) mixed[i] += components_[share.color * componentCount_ + i] * share.weight;
    }
    if (ramp_.empty()) return colors_.ofComponents(std::span(mixed).first(componentCount_));
    // In a ramp of 101 shades, a fraction of 0.25 gives place 25.
    return {static_cast<float>(Interval().clamp(inputs_.fractionOf(mixed[0])) * (ramp_.size() - 1))};
}

std::int32_t MeshColors::bgrValue(std::uint32_t color) const {
    return bgrValueOf(throughRamp(mix({{color, 1}}), ramp_));
}

}  // namespace folioport::pdfreader
