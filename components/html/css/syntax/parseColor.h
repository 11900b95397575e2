#pragma once

#include <optional>

#include "components/html/css/syntax/Token.h"
#include "components/html/css/values.h"

namespace folioport::html {

/// A colour as a sheet names it.
struct GivenColor {
    enum class Kind { fixed, transparent, ofText };

    Kind kind = Kind::fixed;
    Color color = 0;
};

/// A name, "#" with 3, 4, 6 or 8 digits, rgb(), hsl(), oklab(), oklch(), or what color-mix() or light-dark() make of
/// such colours; nothing for any other token.
std::optional<GivenColor> parseColor(const Token& token);

}  // namespace folioport::html
