#include "components/pdfreader/colors/GrLabColorSpace.h"

#include <cmath>

namespace folioport::pdfreader {
namespace {

/// A cube, with a straight foot.
double shareOfWhite(double lightness) {
    return lightness >= 6.0 / 29 ? lightness * lightness * lightness : 108.0 / 841 * (lightness - 4.0 / 29);
}

}  // namespace

GrLabColorSpace::GrLabColorSpace()
    : whitePoint_{0.9642, 1, 0.8249},
      whiteRgb_(linearRgbOf(whitePoint_)),
      ranges_{{0, 100}, {-128, 127}, {-128, 127}} {}

GrLabColorSpace::GrLabColorSpace(const PdfObject& dictionary) {
    const PdfObject& white = dictionary.dictGet("WhitePoint");
    if (white.arrayLength() == whitePoint_.size()) whitePoint_ = white.firstNumbers<3>().value_or(whitePoint_);
    whiteRgb_ = linearRgbOf(whitePoint_);

    const std::vector<Interval> usualAxes(2, {-100, 100});
    const auto axes = readIntervals(dictionary.dictGet("Range"), usualAxes).value_or(usualAxes);
    ranges_ = {{0, 100}, axes[0], axes[1]};
}

GrRgbValue GrLabColorSpace::toRGB(const GrColor& color) const {
    const double lightness = (fromFixed(color[0]) + 16) / 116;
    const Triple rgb = linearRgbOf({whitePoint_[0] * shareOfWhite(lightness + fromFixed(color[1]) / 500),
                                    whitePoint_[1] * shareOfWhite(lightness),
                                    whitePoint_[2] * shareOfWhite(lightness - fromFixed(color[2]) / 200)});
    const auto channel = [&](std::size_t i) { return toFixed(std::sqrt(Interval().clamp(rgb[i] / whiteRgb_[i]))); };
    return {channel(0), channel(1), channel(2)};
}

GrLabColorSpace::Triple GrLabColorSpace::linearRgbOf(const Triple& xyz) {
    const auto [x, y, z] = xyz;
    return {3.240449 * x - 1.537136 * y - 0.498531 * z, -0.969265 * x + 1.876011 * y + 0.041556 * z,
            0.055643 * x - 0.204026 * y + 1.057229 * z};
}

}  // namespace folioport::pdfreader
