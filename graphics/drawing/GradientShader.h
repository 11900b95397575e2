#pragma once

#include <array>
#include <span>

#include "graphics/drawing/DrawingState.h"

namespace folioport::graphics {

/// Tells the colours of a gradient, for a span of pixels at a time.
class GradientShader {
public:
    /// `toPixels` leads from the coordinates of the path that is filled to those of the pixels.
    GradientShader(const Gradient& gradient, const Matrix& toPixels);

    /// The colours, not premultiplied, in the middle of the pixels from (x, y) to the right. Alpha is 0 where the
    /// gradient paints nothing.
    void shade(std::int32_t x, std::int32_t y, std::span<Rgba> colors) const;

private:
    Rgba alongAxis(Point point) const;
    Rgba onCircles(Point point) const;
    bool reaches(double position) const { return (position >= 0 || extendStart_) && (position <= 1 || extendEnd_); }
    Rgba colorAt(double position) const;

    bool radial_, extendStart_, extendEnd_;
    Point start_, way_;
    double startRadius_, growth_;
    std::optional<Matrix> fromPixels_;
    std::array<Rgba, 1024> colors_;
};

}  // namespace folioport::graphics
