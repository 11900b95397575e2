#pragma once

#include "components/pdfreader/colors/GrColorSpace.h"

namespace folioport::pdfreader {

/// A space whose colours stand for those of another.
class GrDerivedColorSpace : public GrColorSpace {
public:
    virtual GrColor toBaseColor(const GrColor& color) const = 0;

    GrColorComponent toGray(const GrColor& color) const final { return base_->toGray(toBaseColor(color)); }
    GrRgbValue toRGB(const GrColor& color) const final { return base_->toRGB(toBaseColor(color)); }
    GrCmykValue toCMYK(const GrColor& color) const final { return base_->toCMYK(toBaseColor(color)); }

protected:
    explicit GrDerivedColorSpace(std::shared_ptr<const GrColorSpace> base) : base_(std::move(base)) {}

    const GrColorSpace& base() const { return *base_; }

private:
    std::shared_ptr<const GrColorSpace> base_;
};

}  // namespace folioport::pdfreader
