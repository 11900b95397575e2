#pragma once

#include <optional>
#include <string_view>

#include "graphics/fonts/findFont.h"

namespace folioport::pdfreader {

/// The URW face of one of the 14 standard fonts, by its exact name ("Times-Bold"); nothing for any other name.
std::optional<graphics::Font> findStandardFace(std::string_view name);

}  // namespace folioport::pdfreader
