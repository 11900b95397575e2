#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "components/pdfwriter/page/geometry.h"

namespace folioport::pdfwriter {

class CPdfFont;

enum class ColorSpace : std::int32_t { gray, rgb, cmyk };

/// The colour of fills or of strokes.
struct DeviceColor {
    using Components = std::array<double, 4>;

    /// Zeros when the colour is of another space.
    Components in(ColorSpace wanted) const { return wanted == space ? components : Components{}; }
    bool operator==(const DeviceColor&) const = default;

    ColorSpace space = ColorSpace::gray;
    Components components{};
};

/// What "q" saves and "Q" brings back, as far as calls of IPDFWriter have set it.
struct CPdfGState {
    Matrix matrix;
    double lineWidth = 1;
    std::int32_t lineCap = 0;
    std::int32_t lineJoin = 0;
    double miterLimit = 10;
    std::vector<double> dash;
    double dashPhase = 0;
    double flatness = 1;
    DeviceColor fill;
    DeviceColor stroke;

    double charSpace = 0;
    double wordSpace = 0;
    double horizontalScaling = 100;
    double leading = 0;
    std::int32_t renderingMode = 0;
    double rise = 0;
    CPdfFont* font = nullptr;
    double fontSize = 0;

    bool operator==(const CPdfGState&) const = default;
};

}  // namespace folioport::pdfwriter
