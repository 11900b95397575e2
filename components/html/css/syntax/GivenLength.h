#pragma once

#include <array>
#include <optional>

#include "components/html/css/syntax/Token.h"

namespace folioport::html {

inline constexpr float pointsPerCssPixel = 0.75;

/// In points; those of most pages, unless somebody knows better.
struct FontSizes {
    float ofElement = 12;
    float ofRoot = 12;
};

/// A length as a sheet gives it: a sum of so many times each base.
class GivenLength {
public:
    enum Base { point, fontSize, rootFontSize, percent };

    constexpr GivenLength(float count = 0, Base base = point) { counts_[base] = count; }

    /// A length, or what "calc()" and its kin come to. Nothing for any other token, also for a number other than 0
    /// without a unit. Which length "clamp()" chooses depends on the letters.
    static std::optional<GivenLength> parse(const Token& token, const FontSizes& sizes = {});

    float count(Base base) const { return counts_[base]; }
    bool isFixed() const { return *this == GivenLength(counts_[point]); }

    /// `whole` is 100 %.
    float points(float ofFont, float ofRoot, float whole) const;
    /// A percentage is one of the font's size.
    float points(float ofFont, float ofRoot) const { return points(ofFont, ofRoot, ofFont); }

    GivenLength operator+(const GivenLength& other) const;
    GivenLength operator*(double factor) const;
    bool operator==(const GivenLength&) const = default;

private:
    std::array<float, 4> counts_{};  // by Base
};

/// The nearest number that a style may hold.
float boundedSize(double size);

}  // namespace folioport::html
