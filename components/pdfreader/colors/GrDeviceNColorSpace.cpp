#include "components/pdfreader/colors/GrDeviceNColorSpace.h"

namespace folioport::pdfreader {

GrDeviceNColorSpace::GrDeviceNColorSpace(std::span<const std::string_view> colorants,
                                         std::shared_ptr<const GrColorSpace> alternate,
                                         std::shared_ptr<const Function> tintTransform)
    : GrDerivedColorSpace(std::move(alternate)),
      colorantCount_(colorants.size()),
      allNone_(std::ranges::all_of(colorants, [](std::string_view name) { return name == "None"; })),
      tintTransform_(std::move(tintTransform)) {}

GrColor GrDeviceNColorSpace::toBaseColor(const GrColor& color) const {
    std::array<double, mostColorComponents> tints, outputs;
    for (std::size_t i = 0; i < colorantCount_; ++i) tints[i] = fromFixed(color[i]);
    tintTransform_->evaluate({tints.data(), colorantCount_}, outputs);

    GrColor baseColor;
    const std::size_t count = std::min(base().componentCount(), tintTransform_->outputCount());
    for (std::size_t i = 0; i < count; ++i) baseColor[i] = toFixed(outputs[i]);
    return baseColor;
}

GrColor GrDeviceNColorSpace::defaultColor() const {
    GrColor color;
    std::fill_n(color.components.begin(), colorantCount_, fullComponent);
    return color;
}

}  // namespace folioport::pdfreader
