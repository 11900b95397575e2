#pragma once

#include <optional>
#include <variant>

#include "components/xps/brushes/GradientBrush.h"
#include "components/xps/brushes/TileBrush.h"

namespace folioport::xps {

using Brush = std::variant<Color, GradientBrush, TileBrush>;

/// Nothing for one that is missing or bad.
std::optional<Brush> readBrush(const Property& property, Package& package);

}  // namespace folioport::xps
