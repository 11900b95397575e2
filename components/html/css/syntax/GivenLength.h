#pragma once

#include <optional>

#include "components/html/css/syntax/Token.h"

namespace folioport::html {

inline constexpr float pointsPerCssPixel = 0.75;

/// A length as a sheet gives it: so many times a base.
struct GivenLength {
    enum class Base { point, fontSize, rootFontSize, percent };

    float count = 0;
    Base base = Base::point;
    float more = 0;  // points, as in "calc(50% + 6pt)"

    /// Nothing for any other token, also for a number other than 0 without a unit.
    static std::optional<GivenLength> parse(const Token& token);

    /// A percentage is one of the font's size.
    float points(float fontSize, float rootFontSize) const;
};

/// The nearest number that a style may hold.
float boundedSize(double size);

}  // namespace folioport::html
