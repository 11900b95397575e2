#pragma once

#include "components/pdfreader/colors/GrColorSpace.h"

namespace folioport::pdfreader {

/// Levels of gray, from black to white.
class GrDeviceGrayColorSpace : public GrColorSpace {
public:
    GrColorSpaceMode mode() const override { return GrColorSpaceMode::DeviceGray; }
    std::size_t componentCount() const final { return 1; }
    const GrColorSpace* deviceEquivalent() const final { return &deviceGray(); }

    GrColorComponent toGray(const GrColor& color) const final { return clampComponent(color[0]); }
    GrRgbValue toRGB(const GrColor& color) const final { return {toGray(color), toGray(color), toGray(color)}; }
    GrCmykValue toCMYK(const GrColor& color) const final { return {.k = fullComponent - toGray(color)}; }
};

/// Gray with a calibration, which isn't read.
class GrCalGrayColorSpace final : public GrDeviceGrayColorSpace {
public:
    GrColorSpaceMode mode() const override { return GrColorSpaceMode::CalGray; }
};

/// Red, green and blue light.
class GrDeviceRGBColorSpace : public GrColorSpace {
public:
    GrColorSpaceMode mode() const override { return GrColorSpaceMode::DeviceRGB; }
    std::size_t componentCount() const final { return 3; }
    const GrColorSpace* deviceEquivalent() const final { return &deviceRGB(); }

    GrColorComponent toGray(const GrColor& color) const override;
    GrRgbValue toRGB(const GrColor& color) const final {
        return {clampComponent(color[0]), clampComponent(color[1]), clampComponent(color[2])};
    }
    GrCmykValue toCMYK(const GrColor& color) const final { return cmykOf(toRGB(color)); }
};

/// RGB with a calibration, which isn't read.
class GrCalRGBColorSpace final : public GrDeviceRGBColorSpace {
public:
    GrColorSpaceMode mode() const override { return GrColorSpaceMode::CalRGB; }
    GrColorComponent toGray(const GrColor& color) const override { return lumaOf({color[0], color[1], color[2]}); }
};

/// Four inks, which look as they do on paper.
class GrDeviceCMYKColorSpace final : public GrColorSpace {
public:
    GrColorSpaceMode mode() const override { return GrColorSpaceMode::DeviceCMYK; }
    std::size_t componentCount() const override { return 4; }
    const GrColorSpace* deviceEquivalent() const override { return &deviceCMYK(); }

    GrColorComponent toGray(const GrColor& color) const override;
    GrRgbValue toRGB(const GrColor& color) const override;
    GrCmykValue toCMYK(const GrColor& color) const override;
    GrColor defaultColor() const override { return {{0, 0, 0, fullComponent}}; }
};

}  // namespace folioport::pdfreader
