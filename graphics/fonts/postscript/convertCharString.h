#pragma once

#include <optional>
#include <string>

#include "graphics/fonts/files/CFontFileType1C.h"

namespace folioport::graphics {

/// A glyph of a CFF font as an enciphered Type 1 glyph, with its subroutines in their places. Nothing for one that
/// can't be read, nests more than ten calls or grows beyond 65,535 bytes.
std::optional<std::string> convertCharString(const CFontFileType1C& font, int glyph);

}  // namespace folioport::graphics
