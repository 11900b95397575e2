#pragma once

#include "components/pdfreader/colors/GrDerivedColorSpace.h"

namespace folioport::pdfreader {

/// The tints of some colorants; a function tells how they look in an alternate space.
class GrDeviceNColorSpace : public GrDerivedColorSpace {
public:
    GrDeviceNColorSpace(std::span<const std::string_view> colorants, std::shared_ptr<const GrColorSpace> alternate,
                        std::shared_ptr<const Function> tintTransform);

    GrColorSpaceMode mode() const override { return GrColorSpaceMode::DeviceN; }
    std::size_t componentCount() const final { return colorantCount_; }
    bool marksNothing() const final { return allNone_; }
    GrColor toBaseColor(const GrColor& color) const final;
    GrColor defaultColor() const final;

private:
    std::size_t colorantCount_;
    bool allNone_;
    std::shared_ptr<const Function> tintTransform_;
};

/// The tints of one colorant.
class GrSeparationColorSpace final : public GrDeviceNColorSpace {
public:
    using GrDeviceNColorSpace::GrDeviceNColorSpace;

    GrColorSpaceMode mode() const override { return GrColorSpaceMode::Separation; }
};

}  // namespace folioport::pdfreader
