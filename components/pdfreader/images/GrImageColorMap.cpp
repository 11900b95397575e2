/*
 * Scales the raw samples of a pixel to the components of its colour, each linearly over its own
 * Decode interval.
 */
#include "components/pdfreader/images/GrImageColorMap.h"

namespace folioport::pdfreader {

// Bits outside 1 to 16 give a largest sample of 0, which isValid() reports; 16 bits give 255.
GrImageColorMap::GrImageColorMap(int bitsPerComponent, const PdfObject& decode, const GrColorSpace& colorSpace)
    : colorSpace_(colorSpace),
      largestSample_(bitsPerComponent < 1 || bitsPerComponent > 16 ? 0 : (1 << std::min(bitsPerComponent, 8)) - 1) {
    const std::vector<Interval> defaults = colorSpace.defaultDecodeRanges(largestSample_);
    decode_ = readIntervals(decode, defaults).value_or(defaults);
}

GrColor GrImageColorMap::decodeToColor(Bytes pixel) const {
    GrColor color;
    for (std::size_t i = 0; i < componentCount(); ++i) color[i] = decodeSample(i, pixel[i]);
    return color;
}

}  // namespace folioport::pdfreader
