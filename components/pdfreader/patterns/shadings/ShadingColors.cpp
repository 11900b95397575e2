/*
 * Leads from a shading's inputs to shades of red, green and blue. ShadingColors::read collects the
 * colour space and the functions and refuses combinations that can't give a colour, so the later
 * steps need no checks for them. Inputs go through the functions to components, and these through
 * the colour space to levels. The free functions compare, mix and pack the resulting shades.
 */
#include "components/pdfreader/patterns/shadings/ShadingColors.h"

#include <cmath>

namespace folioport::pdfreader {

std::int32_t bgrValueOf(const Shade& shade) {
    const auto byte = [](float level) { return static_cast<std::int32_t>(level + 0.5f); };
    // 255, 128, 0 becomes 0x0080FF. Levels must lie within 0 to 255, as one that rounds to 256
    // would spill into the next component.
    return byte(shade[2]) << 16 | byte(shade[1]) << 8 | byte(shade[0]);
}

float distanceOf(const Shade& one, const Shade& other) {
    return std::max({std::abs(one[0] - other[0]), std::abs(one[1] - other[1]), std::abs(one[2] - other[2])});
}

Shade mixShades(const Shade& from, const Shade& to, float share) {
    const auto mix = [&](std::size_t i) { return from[i] + (to[i] - from[i]) * share; };
    return {mix(0), mix(1), mix(2)};
}

std::optional<ShadingColors> ShadingColors::read(const PdfObject& shading, std::size_t inputCount, ColorCache& cache) {
    ShadingColors colors;
    colors.space_ = cache.space(shading.dictGet("ColorSpace"));
    if (!colors.space_ || colors.space_->mode() == GrColorSpaceMode::Pattern || colors.space_->marksNothing())
        return {};

    const PdfObject& entry = shading.dictGet("Function");
    const std::size_t count = entry.isArray() ? entry.arrayLength() : entry.isNull() ? 0 : 1;
    // The array in `at` has room for this many components, and each function starts one place
    // further on.
    if (count > mostColorComponents) return {};
    std::size_t outputs = 0;
    for (std::size_t i = 0; i < count; ++i) {
        const Function* function = cache.function(entry.isArray() ? entry.arrayElement(i) : entry);
        if (!function) return {};
        // A lone function may give all components at once, but in an array each must give exactly
        // one. Identity functions are excused from both rules.
        const bool fits = function->inputCount() == inputCount && (count == 1 || function->outputCount() == 1);
        if (!fits && function->functionType() != FunctionType::identity) return {};
        colors.functions_.push_back(function);
        outputs += function->outputCount();
    }
    // Too many outputs are accepted, because `at` passes on only as many as the space has.
    if (count > 0 && outputs < colors.space_->componentCount()) return {};
    return colors;
}

std::size_t ShadingColors::instructionCount() const {
    std::size_t count = 0;
    for (const Function* function : functions_) count += function->instructionCount();
    return count;
}

bool ShadingColors::mixesEvenly() const {
    // In these two spaces the levels follow the components in a straight line, so it doesn't
    // matter which of them are mixed.
    const GrColorSpace* device = space_->deviceEquivalent();
    return device == &GrColorSpace::deviceRGB() || device == &GrColorSpace::deviceGray();
}

Shade ShadingColors::ofComponents(std::span<const double> components) const {
    GrColor color;
    std::ranges::transform(components, color.components.begin(), toFixed);
    // The clamp comes before the scaling, so shades made here keep to the range that bgrValueOf
    // needs.
    const auto level = [](GrColorComponent component) { return clampComponent(component) * (255.f / fullComponent); };
    const GrRgbValue rgb = space_->toRGB(color);
    return {level(rgb.r), level(rgb.g), level(rgb.b)};
}

Shade ShadingColors::at(std::span<const double> inputs) const {
    std::array<double, mostColorComponents> components{};
    for (std::size_t i = 0; i < functions_.size(); ++i)
        functions_[i]->evaluate(inputs, std::span(components).subspan(i));
    return ofComponents(std::span(components).first(space_->componentCount()));
}

std::vector<Shade> ShadingColors::ramp(const Interval& inputs) const {
    std::vector<Shade> shades(rampLength);
    // Dividing by 255 puts the last entry right on the end of the interval. For inputs from 2 to
    // 4, entry 51 is taken at 2.4.
    for (std::size_t i = 0; i < rampLength; ++i) shades[i] = at(std::array{inputs.at(i / (rampLength - 1.0))});
    return shades;
}

}  // namespace folioport::pdfreader
