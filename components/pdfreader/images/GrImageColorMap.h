#pragma once

#include <vector>

#include "components/pdfreader/colors/GrColorSpace.h"
#include "components/pdfreader/streams/Stream.h"

namespace folioport::pdfreader {

/// Tells the colours of an image's pixels. A pixel has one byte for each component; of more than 8 bits, the highest.
class GrImageColorMap {
public:
    /// The space must outlive it. A "Decode" that doesn't fit the space counts as none.
    GrImageColorMap(int bitsPerComponent, const PdfObject& decode, const GrColorSpace& colorSpace);

    /// Nothing else may be asked of a map that isn't.
    bool isValid() const { return largestSample_ > 0 && componentCount() > 0; }
    const GrColorSpace& colorSpace() const { return colorSpace_; }
    std::size_t componentCount() const { return decode_.size(); }
    int largestSample() const { return largestSample_; }
    bool hasDefaultDecode() const { return decode_ == colorSpace_.defaultDecodeRanges(largestSample_); }

    GrColorComponent decodeSample(std::size_t component, int sample) const {
        return toFixed(sample * decode_[component].length() / largestSample_ + decode_[component].low);
    }
    GrColor decodeToColor(Bytes pixel) const;
    GrColorComponent toGray(Bytes pixel) const { return colorSpace_.toGray(decodeToColor(pixel)); }
    GrRgbValue toRGB(Bytes pixel) const { return colorSpace_.toRGB(decodeToColor(pixel)); }
    GrCmykValue toCMYK(Bytes pixel) const { return colorSpace_.toCMYK(decodeToColor(pixel)); }

private:
    const GrColorSpace& colorSpace_;
    int largestSample_;
    std::vector<Interval> decode_;
};

}  // namespace folioport::pdfreader
