/*
 * Settles what the fields of a shape leave open: which type it counts as, in what order its
 * gradient runs, and which box belongs to its turned form.
 */
#include "document/model/drawings/RtfShape.h"

#include "document/model/RtfDocument.h"

namespace folioport::document {

Number inShapeFractions(double value) {
    // 30,000 × 65,536 is 1,966,080,000, which still fits in 32 bits.
    constexpr double most = 30'000;
    return std::llround(std::clamp(value, -most, most) * shapeFraction);
}

void RtfShape::setGradientStops(std::vector<ShapeGradientStop> stops) {
    // Clamping comes first, so stops at -0.2 and 0 tie, and the stable sort keeps them in the
    // order given.
    for (ShapeGradientStop& stop : stops) stop.Position = std::clamp(stop.Position, 0.0, 1.0);
    std::ranges::stable_sort(stops, {}, &ShapeGradientStop::Position);
    GradientStops = std::move(stops);
}

std::int64_t RtfShape::getShapeType() const {
    // FreeForm without figures doesn't count as a type; then the content decides.
    if (ShapeType.value_or(0) != 0 && (ShapeType != FreeForm || isFreeForm())) return *ShapeType;
    if (!Text.empty()) return TextBox;
    return Picture ? PictureFrame : Rectangle;
}

void RtfShape::ExchangeRotatedRect(std::int64_t degrees, Number& left, Number& top, Number& right, Number& bottom) {
    // 90 gives 0 and 270 gives 2, which exchange; 0 gives 3 and 180 gives 1, which don't. Adding
    // 360 keeps negative angles in range.
    const std::int64_t quarter = ((degrees - 45) % 360 + 360) % 360 / 90;
    if (quarter % 2 != 0) return;
    // All four sides must hold values. A box of 0 to 400 by 0 to 200 becomes 100 to 300 by -100 to
    // 300.
    const std::int64_t centreX = (*left + *right) / 2;
    const std::int64_t centreY = (*top + *bottom) / 2;
    const std::int64_t halfWidth = (*right - *left) / 2;
    const std::int64_t halfHeight = (*bottom - *top) / 2;
    left = centreX - halfHeight;
    right = centreX + halfHeight;
    top = centreY - halfWidth;
    bottom = centreY + halfWidth;
}

}  // namespace folioport::document
