#pragma once

#include "components/pdfreader/colors/GrDerivedColorSpace.h"

namespace folioport::pdfreader {

/// A space with a profile, for which a simpler one of as many components stands.
class GrICCBasedColorSpace final : public GrDerivedColorSpace {
public:
    GrICCBasedColorSpace(std::shared_ptr<const GrColorSpace> alternate, const PdfObject& profile)
        : GrDerivedColorSpace(std::move(alternate)) {
        const std::vector<Interval> usual(componentCount());
        ranges_ = readIntervals(profile.dictGet("Range"), usual).value_or(usual);
    }

    GrColorSpaceMode mode() const override { return GrColorSpaceMode::ICCBased; }
    std::size_t componentCount() const override { return base().componentCount(); }
    const GrColorSpace* deviceEquivalent() const override { return base().deviceEquivalent(); }
    GrColor toBaseColor(const GrColor& color) const override { return color; }

    GrColor defaultColor() const override { return colorNearestToZero(ranges_); }
    std::vector<Interval> defaultDecodeRanges(std::int32_t maxImagePixel) const override {
        return base().defaultDecodeRanges(maxImagePixel);
    }

private:
    std::vector<Interval> ranges_;
};

}  // namespace folioport::pdfreader
