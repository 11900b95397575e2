#pragma once

#include "components/pdfreader/colors/GrColorSpace.h"

namespace folioport::pdfreader {

/// Says that a pattern paints. An uncoloured pattern gets its colour in the base space, which may be missing.
class GrPatternColorSpace final : public GrColorSpace {
public:
    explicit GrPatternColorSpace(std::shared_ptr<const GrColorSpace> base = nullptr) : base_(std::move(base)) {}

    GrColorSpaceMode mode() const override { return GrColorSpaceMode::Pattern; }
    std::size_t componentCount() const override { return 0; }
    const GrColorSpace* baseSpace() const override { return base_.get(); }

    GrColorComponent toGray(const GrColor&) const override { return 0; }
    GrRgbValue toRGB(const GrColor&) const override { return {}; }
    GrCmykValue toCMYK(const GrColor&) const override { return {.k = fullComponent}; }

private:
    std::shared_ptr<const GrColorSpace> base_;
};

}  // namespace folioport::pdfreader
