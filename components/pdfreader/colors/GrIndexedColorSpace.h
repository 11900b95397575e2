#pragma once

#include <string>

#include "components/pdfreader/colors/GrDerivedColorSpace.h"

namespace folioport::pdfreader {

/// The numbers of the colours in a palette.
class GrIndexedColorSpace final : public GrDerivedColorSpace {
public:
    static constexpr std::int32_t highestIndex = 255;

    /// The palette is a string or a stream; what it lacks is 0.
    GrIndexedColorSpace(std::shared_ptr<const GrColorSpace> base, std::int32_t highIndex, const PdfObject& palette);

    GrColorSpaceMode mode() const override { return GrColorSpaceMode::Indexed; }
    std::size_t componentCount() const override { return 1; }
    const GrColorSpace* baseSpace() const override { return &base(); }
    /// An index outside the palette gives the nearest entry.
    GrColor toBaseColor(const GrColor& color) const override;

    std::vector<Interval> defaultDecodeRanges(std::int32_t maxImagePixel) const override {
        return {{0, static_cast<double>(maxImagePixel)}};
    }

private:
    std::int32_t highIndex_;
    std::vector<Interval> baseRanges_;
    std::string palette_;
};

}  // namespace folioport::pdfreader
