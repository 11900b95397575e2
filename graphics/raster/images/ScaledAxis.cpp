/*
 * Maps each wanted pixel's middle back to the source and spreads a weight over the source pixels
 * around it; a negative extent makes the step negative, which reads the source backwards.
 */
#include "graphics/raster/images/ScaledAxis.h"

#include "graphics/raster/PixelBox.h"

namespace folioport::graphics {

ScaledAxis::ScaledAxis(std::int32_t sourceLength, const Placement& placement)
    : sourceLength_(sourceLength), sourceFrom_(sourceLength), isCopy_(placement.extent == sourceLength) {
    const double step = sourceLength / placement.extent;
    // To interpolate between two pixels is to average over the width of one.
    const double reach =
        isInterpolated(sourceLength, std::abs(placement.extent)) ? std::max(std::abs(step), 1.0) / 2 : 0;
    for (std::int32_t pixel = placement.from; pixel < placement.to; ++pixel) {
        const double middle = (pixel + 0.5 - placement.origin) * step;
        addAverage(middle - reach, middle + reach);
    }
}

void ScaledAxis::addAverage(double from, double to) {
    constexpr int wholeWeight = 1 << weightBits;
    const std::int32_t first = std::clamp(pixelAt(from), 0, sourceLength_ - 1);
    const std::int32_t end = std::clamp(-pixelAt(-to), first + 1, sourceLength_);
    int given = 0;
    for (std::int32_t border = first + 1; border < end; ++border) {
        // Shares are rounded as running totals, so the weights sum to exactly 32768. From 0.5 to
        // 3.0 the totals are 6554 and 19661, and the weights 6554, 13107 and 13107. What sticks
        // out beyond the picture falls to its edge pixels.
        const auto upToBorder = static_cast<int>((border - from) / (to - from) * wholeWeight + 0.5);
        weights_.push_back(upToBorder - given);
        given = upToBorder;
    }
    weights_.push_back(wholeWeight - given);
    firsts_.push_back(first);
    starts_.push_back(weights_.size());
    sourceFrom_ = std::min(sourceFrom_, first);
    sourceTo_ = std::max(sourceTo_, end);
}

}  // namespace folioport::graphics
