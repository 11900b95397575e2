#pragma once

#include "components/pdfreader/colors/GrColorSpace.h"

namespace folioport::pdfreader {

/// A lightness from 0 to 100, and the axes from green to red and from blue to yellow.
class GrLabColorSpace final : public GrColorSpace {
public:
    /// That of colour profiles.
    GrLabColorSpace();
    explicit GrLabColorSpace(const PdfObject& dictionary);

    GrColorSpaceMode mode() const override { return GrColorSpaceMode::Lab; }
    std::size_t componentCount() const override { return 3; }

    GrColorComponent toGray(const GrColor& color) const override { return lumaOf(toRGB(color)); }
    GrRgbValue toRGB(const GrColor& color) const override;
    GrCmykValue toCMYK(const GrColor& color) const override { return cmykOf(toRGB(color)); }

    GrColor defaultColor() const override { return colorNearestToZero(ranges_); }
    std::vector<Interval> defaultDecodeRanges(std::int32_t) const override { return ranges_; }

private:
    using Triple = std::array<double, 3>;

    static Triple linearRgbOf(const Triple& xyz);

    Triple whitePoint_{1, 1, 1};
    Triple whiteRgb_;
    std::vector<Interval> ranges_;
};

}  // namespace folioport::pdfreader
