#pragma once

#include <optional>

#include "components/html/css/syntax/GivenLength.h"

namespace folioport::html {

/// What "calc(1rem + 2vw)", "min(…)", "max(…)" and "clamp(…)" come to. Where a font or a block decides which length is
/// the smaller one, usual ones do. Nothing for any other function.
std::optional<GivenLength> computeLength(const Token& function, int depth = 0);

}  // namespace folioport::html
