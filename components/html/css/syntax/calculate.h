#pragma once

#include "components/html/css/syntax/GivenLength.h"

namespace folioport::html {

/// A length, or a number without a unit.
struct Amount {
    double number = 0;
    std::optional<GivenLength> length = std::nullopt;
};

/// What a number, a length, "calc()", "min()", "max()" or "clamp()" comes to; nothing for anything else, or for a sum
/// that makes no sense.
std::optional<Amount> calculate(const Token& token, const FontSizes& sizes = {});

}  // namespace folioport::html
