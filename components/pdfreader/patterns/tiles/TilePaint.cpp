/*
 * Finds the colours for a row of pixels in a repeated texture. The constructor joins the way from
 * pixels to the pattern's space with the way on to texels; colorsAt maps only the first pixel and
 * steps two cursors from there.
 */
#include "components/pdfreader/patterns/tiles/TilePaint.h"

#include <utility>

namespace folioport::pdfreader {
namespace {

/// A place that moves by even steps through a period, and comes back in where it leaves.
class TexelCursor {
public:
    TexelCursor(double start, double step, std::int32_t period)
        : period_(period), place_(remainderOf(start)), step_(remainderOf(step)) {}

    std::int32_t next() {
        // Both remainders are smaller than a period, so one correction is enough. Adding comes
        // first: a tiny negative place can round up to the period itself, which the next line
        // takes back to 0.
        if (place_ < 0) place_ += period_;
        if (place_ >= period_) place_ -= period_;
        return static_cast<std::int32_t>(std::exchange(place_, place_ + step_));
    }

private:
    double remainderOf(double value) const { return std::isfinite(value) ? std::fmod(value, period_) : 0; }

    double period_, place_, step_;
};

}  // namespace

TilePaint::TilePaint(const TileTexture& texture, const graphics::Matrix& pixelsToPattern) : texture_(texture) {
    using graphics::Matrix;
    const auto& [x, y, window] = texture.grid();
    // With a window of 4, a pixel centred at 2 covers texels 0 to 3; 2 + 1.5 falls in texel 3,
    // which holds their average.
    const double toEndOfWindow = (window - 1) / 2.0;
    toTexels_ = pixelsToPattern.then(Matrix::translation(-x.origin, -y.origin))
                    .then({x.period / x.step, 0, 0, y.period / y.step, toEndOfWindow, toEndOfWindow});
}

void TilePaint::colorsAt(std::int32_t x, std::int32_t y, std::span<graphics::Rgba> colors) const {
    const graphics::Point start = toTexels_({x + 0.5, y + 0.5});
    TexelCursor column(start.x, toTexels_.a, texture_.grid().x.period);
    TexelCursor row(start.y, toTexels_.b, texture_.grid().y.period);
    for (graphics::Rgba& color : colors) color = texture_.at(column.next(), row.next());
}

}  // namespace folioport::pdfreader
