#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

namespace folioport::xps {

/// In sRGB, not multiplied with its alpha; each from 0 to 1.
struct Color {
    double red = 0, green = 0, blue = 0, alpha = 1;

    /// "#RRGGBB", "#AARRGGBB", "sc#" with linear values, or "ContextColor", whose profile doesn't count.
    static std::optional<Color> read(std::string_view text);

    /// With a share of 0 this colour, with 1 the other.
    Color mixed(const Color& other, double share) const;
    /// 0x00BBGGRR.
    std::int32_t bgr() const;
};

/// From 0 to 1, as 0 to 255.
std::int32_t byteOf(double share);

}  // namespace folioport::xps
