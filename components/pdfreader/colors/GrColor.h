#pragma once

#include <algorithm>
#include <array>
#include <cstddef>
#include <cstdint>
#include <limits>

namespace folioport::pdfreader {

/// A number with 16 bits behind the point.
using GrColorComponent = std::int32_t;

constexpr GrColorComponent fullComponent = 0x10000;
constexpr std::size_t mostColorComponents = 32;

/// Cuts towards zero. What doesn't fit becomes the nearest limit, and what is no number 0.
constexpr GrColorComponent toFixed(double value) {
    using Limits = std::numeric_limits<GrColorComponent>;
    if (value != value) return 0;
    return static_cast<GrColorComponent>(std::clamp<double>(value * fullComponent, Limits::min(), Limits::max()));
}
constexpr double fromFixed(GrColorComponent component) { return static_cast<double>(component) / fullComponent; }
constexpr GrColorComponent clampComponent(std::int64_t component) {
    return static_cast<GrColorComponent>(std::clamp<std::int64_t>(component, 0, fullComponent));
}
constexpr std::uint8_t colorComponentToByte(GrColorComponent component) {
    return static_cast<std::uint8_t>((clampComponent(component) * 255 + fullComponent / 2) / fullComponent);
}

/// A colour; its space tells how many of the components count, and what they mean.
struct GrColor {
    std::array<GrColorComponent, mostColorComponents> components{};

    GrColorComponent& operator[](std::size_t index) { return components[index]; }
    GrColorComponent operator[](std::size_t index) const { return components[index]; }
    bool operator==(const GrColor&) const = default;
};

struct GrRgbValue {
    GrColorComponent r = 0;
    GrColorComponent g = 0;
    GrColorComponent b = 0;

    /// 0xBBGGRR, as pens and brushes take it.
    constexpr std::int32_t toBgrValue() const {
        return colorComponentToByte(b) << 16 | colorComponentToByte(g) << 8 | colorComponentToByte(r);
    }
    bool operator==(const GrRgbValue&) const = default;
};

struct GrCmykValue {
    GrColorComponent c = 0;
    GrColorComponent m = 0;
    GrColorComponent y = 0;
    GrColorComponent k = 0;

    bool operator==(const GrCmykValue&) const = default;
};

/// The gray of a calibrated colour.
constexpr GrColorComponent lumaOf(GrRgbValue rgb) {
    return clampComponent(static_cast<std::int64_t>(0.299 * rgb.r + 0.587 * rgb.g + 0.114 * rgb.b + 0.5));
}

/// Black takes what the three other inks have in common. The components must lie within 0 and 1.
constexpr GrCmykValue cmykOf(GrRgbValue rgb) {
    const GrColorComponent brightest = std::max({rgb.r, rgb.g, rgb.b});
    return {brightest - rgb.r, brightest - rgb.g, brightest - rgb.b, fullComponent - brightest};
}

}  // namespace folioport::pdfreader
